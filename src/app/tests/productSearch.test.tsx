// @vitest-environment jsdom
import { act, cleanup, renderHook } from '@testing-library/react';
import type { ReactNode } from 'react';
import { Provider } from 'react-redux';
import type { Store as ReduxStore } from 'redux';
import { afterEach, expect, test, vi } from 'vitest';
import { useProductSearch } from '@/features/invoicePage/search/useProductSearch';
import { BEER, closeShop, openShop } from '../testing/smallShop';

afterEach(() => {
  cleanup();
  closeShop();
  vi.useRealTimers();
});

test('the search waits for a pause in typing, and an emptied field shows all products at once', () => {
  vi.useFakeTimers();
  const store = openShop().till as unknown as ReduxStore;
  const wrapper = ({ children }: { children: ReactNode }) => <Provider store={store}>{children}</Provider>;
  const { result } = renderHook(useProductSearch, { wrapper });
  const all = result.current.found.length;
  const typeAndWait = (text: string, milliseconds: number): number => {
    act(() => result.current.type(text));
    act(() => vi.advanceTimersByTime(milliseconds));
    return result.current.found.length;
  };
  expect(typeAndWait('product', 249)).toBe(all);
  expect(typeAndWait(`product ${BEER}`, 249)).toBe(all);
  expect(typeAndWait(`product ${BEER}`, 1)).toBe(1);
  expect(typeAndWait('', 0)).toBe(all);
  expect(typeAndWait('another', 249)).toBe(all);
  expect(typeAndWait('another', 1)).toBe(0);
});

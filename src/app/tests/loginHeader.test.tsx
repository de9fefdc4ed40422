// @vitest-environment jsdom
import { act, cleanup, render, screen } from '@testing-library/react';
import { Provider } from 'react-redux';
import { MemoryRouter } from 'react-router';
import type { Store as ReduxStore } from 'redux';
import { afterEach, expect, test, vi } from 'vitest';
import { ModuleId } from '@/core/constants/moduleIds';
import { WaiterLoginHeader } from '@/features/login/screens/WaiterLoginHeader';
import { closeShop, openShop } from '../testing/smallShop';

afterEach(() => {
  cleanup();
  closeShop();
});

test('a till in the kitchen leads to its display, also where nobody may log in', () => {
  const { till } = openShop();
  till.dispatch({ type: 'Modules/GET_SUCCESS', modules: [{ moduleId: ModuleId.kds, active: true }] });
  render(
    <Provider store={till as unknown as ReduxStore}>
      <MemoryRouter>
        <WaiterLoginHeader salePointName="Kitchen" onToggleHiddenAdmins={vi.fn()} hasWaysOut isDataFetching={false} />
      </MemoryRouter>
    </Provider>,
  );
  const buttons = () => screen.getAllByRole('button').map(({ textContent }) => textContent);
  expect(buttons()).toEqual(['Refresh data', 'Log out']);
  act(() => void till.dispatch({ type: 'App/DATA_DOWNLOAD_SUCCESS', time: '' }));
  expect(buttons()).toEqual(['Kitchen', 'Refresh data', 'Log out']);
});

// @vitest-environment jsdom
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react';
import { Provider } from 'react-redux';
import { MemoryRouter, Route, Routes } from 'react-router';
import type { Store as ReduxStore } from 'redux';
import { afterEach, expect, test, vi } from 'vitest';
import type { BarcodeCamera, CameraView } from '@/core/platform/barcodeCamera';
import { addInvoice } from '@/features/billing/operations/addInvoice';
import { setConfigWithPath } from '@/features/config/actions';
import { selectInvoiceRows } from '@/features/invoice/selectors';
import { InvoicePageHeader } from '@/features/invoicePage/header/InvoicePageHeader';
import { createInvoicePage } from '@/features/invoicePage/page/createInvoicePage';
import { onlyOnce } from '@/features/invoicePage/page/route';
import { InvoicePageContext } from '@/features/invoicePage/pageContext';
import { BOTTLE, BURGER, closeShop, openShop } from '../testing/smallShop';

afterEach(() => {
  cleanup();
  globalThis.tillShell = undefined;
  closeShop();
  vi.useRealTimers();
});

test('a basket of goods is sold code by code, while the camera stays open', async () => {
  let view: CameraView | null = null;
  const barcodeCamera: BarcodeCamera = {
    isThere: async () => true,
    open(_place, opened) {
      view = opened;
      return () => {
        view = null;
      };
    },
  };
  globalThis.tillShell = { barcodeCamera };
  const { till } = openShop();
  const barcode = (uniqueText: string, productId: number) => ({ [uniqueText]: { uniqueText, productId, quantity: 1 } });
  till.dispatch({
    type: 'LOAD_BARCODES_SUCCESS',
    data: { ...barcode('4000001', BURGER), ...barcode('4000002', BOTTLE) },
  });
  till.dispatch(setConfigWithPath(['enableProductScanWithCamera'], true));
  till.dispatch(setConfigWithPath(['cameraScanContinuousMode'], true));
  const bill = await till.dispatch(addInvoice('5', 11));
  const page = createInvoicePage(bill, {}, onlyOnce({ back: vi.fn(), replaceWith: vi.fn() }));
  render(
    <Provider store={till as unknown as ReduxStore}>
      <MemoryRouter initialEntries={[`/invoice/${bill}`]}>
        <Routes>
          <Route
            path="/invoice/:invoiceNo"
            element={
              <InvoicePageContext value={page}>
                <InvoicePageHeader />
              </InvoicePageContext>
            }
          />
        </Routes>
      </MemoryRouter>
    </Provider>,
  );
  fireEvent.click(await screen.findByRole('button', { name: 'Scan with camera' }));
  await vi.waitFor(() => expect(view).not.toBeNull());
  vi.useFakeTimers({ toFake: ['Date'] });
  const see = (data: string) => {
    act(() => view?.onCode({ data, type: 'ean_13' }));
    vi.advanceTimersByTime(1100);
  };
  for (const code of ['4000001', '4000001', '4000002', '9999999', '4000002']) see(code);
  expect(selectInvoiceRows(till.getState(), bill).map(({ productId }) => productId)).toEqual([BURGER, BOTTLE]);
  expect(page.getState().dialogs).toMatchObject([{ name: 'productNotFound' }]);
  expect(screen.getByText('product 2')).toBeTruthy();
  fireEvent.click(screen.getByRole('button', { name: 'Done' }));
  await vi.waitFor(() => expect(view).toBeNull());
});

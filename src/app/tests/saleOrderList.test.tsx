// @vitest-environment jsdom
import { cleanup, fireEvent, render, screen } from '@testing-library/react';
import { Provider } from 'react-redux';
import { MemoryRouter } from 'react-router';
import type { Store as ReduxStore } from 'redux';
import { afterEach, expect, test, vi } from 'vitest';
import { SaleOrdersScreen } from '@/features/saleOrders/screens/SaleOrdersScreen';
import { BURGER, closeShop, openShop } from '../testing/smallShop';

afterEach(() => {
  cleanup();
  closeShop();
});

test('an order that was cancelled while somebody looked at it is refused, and leaves the list', async () => {
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  const { office, till } = openShop();
  const prices = { salePriceGID: 1, plannedPrice: 5, salePrice: 5, sum: 5, vat: 24 };
  const rows = [{ rowId: 1, productId: BURGER, productName: 'Burger', quantity: 1, ...prices }];
  const orderDate = new Date().toISOString();
  const open = { orderId: 17, salepointId: 0, orderDate, acceptanceDate: null, relatedInvoice: null, rows };
  office.tables.put('saleOrders', 17, open);
  till.dispatch({ type: 'Offline/STATUS_CHANGED', payload: { online: true } });
  render(
    <Provider store={till as unknown as ReduxStore}>
      <MemoryRouter>
        <SaleOrdersScreen />
      </MemoryRouter>
    </Provider>,
  );
  fireEvent.click(await screen.findByTestId('saleOrder-17'));
  await screen.findByText('Burger');
  fireEvent.click(screen.getByRole('button', { name: 'Accept and create invoice' }));
  office.tables.remove('saleOrders', 17);
  fireEvent.click(await screen.findByRole('button', { name: 'Yes' }));
  await screen.findByText('No orders');
  expect(till.getState().toaster.toasts).toHaveLength(1);
});

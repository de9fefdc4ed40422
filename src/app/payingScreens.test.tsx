// @vitest-environment jsdom
import { act, cleanup, render, screen, within } from '@testing-library/react';
import { Provider } from 'react-redux';
import type { Store as ReduxStore } from 'redux';
import { afterEach, beforeEach, expect, test } from 'vitest';
import { PaymentTypeId } from '@/core/constants/enums';
import { addRowsBulk } from '@/features/invoice/actions';
import { addInvoice } from '@/features/invoice/operations/addInvoice';
import type { InvoiceRow } from '@/features/invoice/types';
import { startPayment } from '@/features/payment/operations/startPayment';
import { PaymentModal } from '@/features/payment/PaymentModal';
import type { Shop } from './testing/generatedBills';
import { BURGER, CHARGE, closeShop, openShop } from './testing/generatedBills';

let shop: Shop;
let bill: number;

const sell = (productId: number, plannedPrice: number) => {
  const row = { rowId: productId, invoiceNo: bill, productId, quantity: 1, plannedPrice, discountPrice: plannedPrice };
  shop.till.dispatch(addRowsBulk([{ ...row, vat: 24 } as InvoiceRow], bill));
};

const showPayment = () =>
  render(
    <Provider store={shop.till as unknown as ReduxStore}>
      <PaymentModal open invoiceNo={bill} setPaymentModalOpen={() => {}} confirmPayment={() => {}} />
    </Provider>,
  );

beforeEach(async () => {
  shop = openShop();
  bill = await shop.till.dispatch(addInvoice('5', 11));
});
afterEach(() => {
  cleanup();
  closeShop();
});

test.each([
  ['as a tax, among the sums only', true, 1],
  ['as a product, among the products', false, 2],
])('a service charge is shown %s', (_where, booleanValue, products) => {
  const { posConfigV2 } = shop.till.getState().config;
  const data = { ...posConfigV2, serviceChargeAsTax: { booleanValue } };
  shop.till.dispatch({ type: 'LOAD_POS_CONFIG_V2_SUCCESS', data });
  sell(BURGER, 10);
  sell(CHARGE, 1.25);
  showPayment();
  expect(within(screen.getByRole('complementary')).getAllByRole('listitem')).toHaveLength(products);
  expect(screen.queryAllByText(/^Service charge/)).toHaveLength(booleanValue ? 1 : 0);
});

test('a payment that its page is taken away from is not waited for', async () => {
  sell(BURGER, 10);
  const { unmount } = showPayment();
  await act(() => shop.till.dispatch(startPayment({ invoiceNo: bill }, PaymentTypeId.cash)));
  unmount();
  expect(shop.till.getState().payment.root).toMatchObject({ paymentType: null, active: false });
});

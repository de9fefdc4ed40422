// @vitest-environment jsdom
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react';
import { Provider } from 'react-redux';
import type { Store as ReduxStore } from 'redux';
import { afterEach, beforeEach, expect, test } from 'vitest';
import { addInvoice } from '@/features/billing/operations/addInvoice';
import { addRow } from '@/features/billing/ordering/operations/addRow';
import { selectInvoiceRows } from '@/features/invoice/selectors';
import { SpecialWishModal } from '@/features/invoicePage/details/SpecialWishModal';
import { WebOrderDeliveryStatus } from '@/features/webOrders/rules/orderStates';
import type { WebOrder } from '@/features/webOrders/types';
import { orderedRow } from '../testing/orderedRow';
import type { Shop } from '../testing/smallShop';
import { BURGER, CHEESE, closeShop, HAM, openShop } from '../testing/smallShop';

let shop: Shop;

beforeEach(() => {
  shop = openShop();
  shop.till.dispatch({ type: 'Waiter/SELECT_SUCCESS', waiter: { vxUserId: 11, userRights: { SpecialWish: true } } });
});
afterEach(() => {
  cleanup();
  closeShop();
});

const show = (order: Partial<WebOrder>) =>
  render(
    <Provider store={shop.till as unknown as ReduxStore}>
      <SpecialWishModal order={order as WebOrder} />
    </Provider>,
  );
const HINT = 'Press a row to add a special request';

test('what a guest asks for by phone joins what was asked for on the web, until somebody cooks it', async () => {
  const invoice = await shop.till.dispatch(addInvoice(null, 11));
  shop.till.dispatch(addRow(orderedRow(invoice, BURGER, { specialWish: ['No onions'] })));
  const { rerender } = show({ invoice, deliveryStatus: WebOrderDeliveryStatus.new });
  fireEvent.click(screen.getByRole('button', { name: /No onions/ }));
  const field = screen.getByRole('textbox') as HTMLInputElement;
  expect(field.value).toBe('No onions');
  fireEvent.change(field, { target: { value: 'No onions, no salt' } });
  // A slip beside the dialog loses nothing; Escape is meant.
  const beside = document.querySelector('[data-layer]') as Element;
  fireEvent.pointerDown(beside);
  fireEvent.click(beside);
  expect(field.value).toBe('No onions, no salt');
  fireEvent.keyDown(field, { key: 'Escape' });
  expect(screen.queryByRole('dialog')).toBeNull();
  fireEvent.click(screen.getByRole('button', { name: /No onions/ }));
  fireEvent.change(screen.getByRole('textbox'), { target: { value: 'No onions, no salt' } });
  await act(async () => void fireEvent.click(screen.getByRole('button', { name: 'Confirm' })));
  expect(selectInvoiceRows(shop.till.getState(), invoice)[0]?.specialWish).toEqual(['No onions, no salt']);
  // Another till may print the order next, as the back office knows it.
  const sent = shop.till.getState().offline.outbox.map(({ meta }) => meta.offline.effect);
  expect(sent).toEqual([expect.objectContaining({ invoiceSubmit: true, invoiceNo: invoice })]);
  rerender(
    <Provider store={shop.till as unknown as ReduxStore}>
      <SpecialWishModal order={{ invoice, deliveryStatus: WebOrderDeliveryStatus.inProgress } as WebOrder} />
    </Provider>,
  );
  expect(screen.queryByText(HINT)).toBeNull();
});

test.each([
  ['new', 0],
  ['declined', 0],
  ['inProgress', 1],
] as const)('the dishes of an order show whether the kitchen has them: %s', async (status, sent) => {
  const invoice = await shop.till.dispatch(addInvoice(null, 11));
  shop.till.dispatch(addRow(orderedRow(invoice, BURGER, { toLogicPrinter: 0 })));
  const { container } = show({ invoice, deliveryStatus: WebOrderDeliveryStatus[status] });
  expect(container.querySelectorAll('[aria-description="Order sent"]')).toHaveLength(sent);
});

test('an order whose bill is elsewhere shows its dishes with what goes with them, and changes nothing', () => {
  const row = { plannedPrice: 5, discountPrice: 5, productName: '', quantity: 1, specialWishes: [] };
  const rows = [
    { ...row, rowId: 1, masterRowId: 0, productId: BURGER, specialWishes: ['No onions'] },
    { ...row, rowId: 2, masterRowId: 1, productId: CHEESE },
    { ...row, rowId: 3, masterRowId: 0, productId: HAM },
  ];
  const invoiceDto = { invoice: 7, invoiceSum: 15, paid: 0, feature: '', rows };
  show({ invoice: 7, deliveryStatus: WebOrderDeliveryStatus.new, invoiceDto });
  const lines = screen.getAllByTestId(/^product:/).map(({ textContent }) => textContent);
  expect(lines).toEqual([
    expect.stringMatching(/product 2.*No onions.*product 3/),
    expect.stringContaining('product 4'),
  ]);
  expect(screen.queryByText(HINT)).toBeNull();
});

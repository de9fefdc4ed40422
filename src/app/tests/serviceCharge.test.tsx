// @vitest-environment jsdom
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react';
import { Provider } from 'react-redux';
import type { Store as ReduxStore } from 'redux';
import { afterEach, expect, test, vi } from 'vitest';
import { addInvoice } from '@/features/billing/operations/addInvoice';
import { runWaitingDiscounts } from '@/features/billing/operations/discountRuns';
import { addRow } from '@/features/billing/ordering/operations/addRow';
import { editRows } from '@/features/invoice/actions';
import { pauseServiceCharge } from '@/features/invoice/activeInvoiceStore';
import { selectInvoiceRows } from '@/features/invoice/selectors';
import { AlterServiceChargeModal } from '@/features/invoicePage/prices/AlterServiceChargeModal';
import { orderedRow } from '../testing/orderedRow';
import { BURGER, CHARGE, closeShop, openShop } from '../testing/smallShop';

afterEach(() => {
  cleanup();
  closeShop();
});

test('who does not want to pay for the service stays free of it, whatever they order, until it is added again', async () => {
  const { till } = openShop();
  const bill = await till.dispatch(addInvoice('5', 11));
  const order = (clientId: number) => {
    till.dispatch(addRow(orderedRow(bill, BURGER, { clientId })));
    till.dispatch(runWaitingDiscounts(bill));
  };
  const charged = () =>
    selectInvoiceRows(till.getState(), bill).flatMap((row) => (row.productId === CHARGE ? row.clientId : []));
  order(1);
  order(2);
  render(
    <Provider store={till as unknown as ReduxStore}>
      <AlterServiceChargeModal invoiceNo={bill} onClose={vi.fn()} />
    </Provider>,
  );
  const press = (name: string) =>
    act(async () => void fireEvent.click(screen.getAllByRole('button', { name }).at(-1) as HTMLElement));
  const again = () => act(async () => order(2));

  await press('Delete');
  await again();
  expect(charged()).toEqual([1]);
  await press('Add');
  expect(charged()).toEqual([1, 2]);

  await press('Remove service charge');
  await again();
  expect(charged()).toEqual([]);
  expect(till.getState().toaster.toasts, 'one for each press').toHaveLength(2);
  await press('Add service charge');
  expect(charged()).toEqual([1, 2]);
});

test('a guest without service charge who takes over what another one ordered pays the right one', async () => {
  const { till } = openShop();
  const bill = await till.dispatch(addInvoice('5', 11));
  const rows = () => selectInvoiceRows(till.getState(), bill);
  const charges = () => rows().filter(({ productId }) => productId === CHARGE);
  pauseServiceCharge(bill, 1);
  for (const clientId of [1, 2]) till.dispatch(addRow(orderedRow(bill, BURGER, { clientId, discountEnabled: false })));
  till.dispatch(runWaitingDiscounts(bill));
  const [alone] = charges();
  const moving = rows().filter(({ clientId }) => clientId === 2);
  till.dispatch(
    editRows(
      { clientId: 1 },
      moving.map(({ rowId }) => rowId),
      bill,
      false,
    ),
  );
  expect(charges()).toMatchObject([{ clientId: 1, discountPrice: 2 * (alone?.discountPrice ?? 0) }]);
});

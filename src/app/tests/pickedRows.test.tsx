// @vitest-environment jsdom
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react';
import { Provider } from 'react-redux';
import type { Store as ReduxStore } from 'redux';
import { afterEach, expect, test, vi } from 'vitest';
import { CREDIT_BILL } from '@/core/constants/codes';
import type { Store } from '@/core/store/holder';
import { addInvoice } from '@/features/billing/operations/addInvoice';
import { runWaitingDiscounts } from '@/features/billing/operations/discountRuns';
import { addRow } from '@/features/billing/ordering/operations/addRow';
import { pauseServiceCharge } from '@/features/invoice/activeInvoiceStore';
import { setDeletedForFiscal } from '@/features/invoice/rules/rowStatus';
import { selectInvoice } from '@/features/invoice/selectors';
import { createInvoicePage } from '@/features/invoicePage/page/createInvoicePage';
import { onlyOnce } from '@/features/invoicePage/page/route';
import { InvoicePageContext } from '@/features/invoicePage/pageContext';
import { BulkRowActionsPanel } from '@/features/invoicePage/picking/BulkRowActionsPanel';
import { orderedRow } from '../testing/orderedRow';
import { BURGER, CHARGE, closeShop, HAM, openShop } from '../testing/smallShop';

afterEach(() => {
  cleanup();
  closeShop();
});

function showPanel(till: Store, bill: number, selectedRowIds: number[]) {
  const page = createInvoicePage(bill, { selectedRowIds }, onlyOnce({ back: vi.fn(), replaceWith: vi.fn() }));
  render(
    <Provider store={till as unknown as ReduxStore}>
      <InvoicePageContext value={page}>
        <BulkRowActionsPanel />
      </InvoicePageContext>
    </Provider>,
  );
  return page;
}

test('picked dishes get a bill of their own only while something that is sold stays behind', async () => {
  const { till } = openShop();
  const { dispatch } = till;
  const data = { serviceTaxProductId: { intValue: CHARGE, floatValue: 10 } };
  dispatch({ type: 'LOAD_POS_CONFIG_V2_SUCCESS', data, statisticsConfig: [] });
  dispatch({ type: 'Waiter/SELECT_SUCCESS', waiter: { vxUserId: 11, userRights: { SplitInvoice: true } } });
  const bill = await dispatch(addInvoice('5', 11));
  const picked = [BURGER, HAM].map((productId) => dispatch(addRow(orderedRow(bill, productId))));
  dispatch(addRow(orderedRow(bill, CHARGE)));
  const rowStatus = setDeletedForFiscal(0);
  for (const quantity of [1, -1]) dispatch(addRow(orderedRow(bill, HAM, { quantity, rowStatus })));
  const page = showPanel(till, bill, picked);
  const isOffered = () => !(screen.getByTestId('labels.newBill') as HTMLButtonElement).disabled;
  expect(isOffered()).toBe(false);
  act(() => page.getState().setSelectedRowIds(() => picked.slice(1)));
  expect(isOffered()).toBe(true);
  // Money that goes back stays whole.
  act(() => void dispatch({ type: 'Invoice/EDIT_LOCAL', invoiceNo: bill, obj: { invoiceMode: CREDIT_BILL } }));
  expect(isOffered()).toBe(false);
});

test('while the guest pays elsewhere nobody gets another one’s dishes, which may cost them less service', async () => {
  const { till } = openShop();
  const { dispatch, getState } = till;
  const bill = await dispatch(addInvoice('5', 11));
  pauseServiceCharge(bill, 1);
  const [, picked = 0] = [1, 2].map((clientId) => dispatch(addRow(orderedRow(bill, BURGER, { clientId }))));
  dispatch(runWaitingDiscounts(bill));
  const sum = () => selectInvoice(getState(), bill)?.invoiceSum;
  const before = sum();
  showPanel(till, bill, [picked]);
  const press = (id: string) => act(async () => void fireEvent.click(await screen.findByTestId(id)));
  await press('labels.changeClient');
  dispatch({ type: 'Invoice/EDIT_LOCAL', invoiceNo: bill, obj: { invoiceLockMode: 1 } });
  await press('rowClient-1');
  await act(async () => void fireEvent.click(screen.getByRole('button', { name: 'Confirm' })));
  expect(sum()).toBe(before);
  expect(getState().toaster.toasts).toHaveLength(1);
});

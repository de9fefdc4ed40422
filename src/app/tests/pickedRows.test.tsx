// @vitest-environment jsdom
import { act, cleanup, render, screen } from '@testing-library/react';
import { Provider } from 'react-redux';
import type { Store as ReduxStore } from 'redux';
import { afterEach, expect, test, vi } from 'vitest';
import { addInvoice } from '@/features/billing/operations/addInvoice';
import { addRow } from '@/features/billing/ordering/operations/addRow';
import { setDeletedForFiscal } from '@/features/invoice/rules/rowStatus';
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

test('picked dishes get a bill of their own only while something that is sold stays behind', async () => {
  const { dispatch, ...till } = openShop().till;
  const data = { serviceTaxProductId: { intValue: CHARGE, floatValue: 10 } };
  dispatch({ type: 'LOAD_POS_CONFIG_V2_SUCCESS', data, statisticsConfig: [] });
  dispatch({ type: 'Waiter/SELECT_SUCCESS', waiter: { vxUserId: 11, userRights: { SplitInvoice: true } } });
  const bill = await dispatch(addInvoice('5', 11));
  const picked = [BURGER, HAM].map((productId) => dispatch(addRow(orderedRow(bill, productId))));
  dispatch(addRow(orderedRow(bill, CHARGE)));
  const rowStatus = setDeletedForFiscal(0);
  for (const quantity of [1, -1]) dispatch(addRow(orderedRow(bill, HAM, { quantity, rowStatus })));
  const page = createInvoicePage(bill, { selectedRowIds: picked }, onlyOnce({ back: vi.fn(), replaceWith: vi.fn() }));
  render(
    <Provider store={{ dispatch, ...till } as unknown as ReduxStore}>
      <InvoicePageContext value={page}>
        <BulkRowActionsPanel />
      </InvoicePageContext>
    </Provider>,
  );
  const isOffered = () => !(screen.getByTestId('labels.newBill') as HTMLButtonElement).disabled;
  expect(isOffered()).toBe(false);
  act(() => page.getState().setSelectedRowIds(() => picked.slice(1)));
  expect(isOffered()).toBe(true);
});

// @vitest-environment jsdom
import { cleanup, fireEvent, render, screen } from '@testing-library/react';
import { Provider } from 'react-redux';
import type { Store as ReduxStore } from 'redux';
import { afterEach, expect, test, vi } from 'vitest';
import type { FunctionPanelButton } from '@/features/catalog/keyboards/types';
import { ActionButtonId } from '@/features/functionPanel/rules/buttons';
import { addInvoice } from '@/features/invoice/operations/addInvoice';
import { PanelButton } from '@/features/invoicePage/functions/PanelButton';
import { createInvoicePage } from '@/features/invoicePage/page/createInvoicePage';
import { InvoicePageContext } from '@/features/invoicePage/pageContext';
import { closeShop, openShop } from './testing/generatedBills';

afterEach(() => {
  cleanup();
  closeShop();
});

test('a hurried finger opens the cash drawer once, and a second wish opens it again', async () => {
  const { till } = openShop();
  till.dispatch({ type: 'Waiter/SELECT_SUCCESS', waiter: { vxUserId: 11, userRights: { OpenDrawer: true } } });
  const bill = await till.dispatch(addInvoice('5', 11));
  const page = createInvoicePage(bill, {}, { back: vi.fn(), replaceWith: vi.fn() });
  const openCashDrawer = vi.fn();
  page.setState({ invoiceActionButtonTriggers: { openCashDrawer } });
  const button = { objectId: ActionButtonId.OpenCashDrawer, displayText: 'Drawer' } as FunctionPanelButton;
  render(
    <Provider store={till as unknown as ReduxStore}>
      <InvoicePageContext value={page}>
        <PanelButton button={button} />
      </InvoicePageContext>
    </Provider>,
  );
  for (const [detail, times] of [
    [1, 1],
    [2, 1],
    [1, 2],
  ]) {
    fireEvent.click(screen.getByRole('button', { name: 'Drawer' }), { detail });
    expect(openCashDrawer).toHaveBeenCalledTimes(times as number);
  }
});

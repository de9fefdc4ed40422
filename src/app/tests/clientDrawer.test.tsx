// @vitest-environment jsdom
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react';
import { Provider } from 'react-redux';
import type { Store as ReduxStore } from 'redux';
import { afterEach, expect, test, vi } from 'vitest';
import { addInvoice } from '@/features/billing/operations/addInvoice';
import { changeInvoice } from '@/features/billing/operations/changeInvoice';
import { ClientCardDrawer } from '@/features/crm/card/ClientCardDrawer';
import { loadInvoiceClient } from '@/features/crm/operations/loadInvoiceClient';
import { setOpenInvoice } from '@/features/invoice/activeInvoiceStore';
import { closeShop, openShop } from '../testing/smallShop';

const INES = 1;
const ROWING_CLUB = 2;

afterEach(() => {
  cleanup();
  closeShop();
  vi.unstubAllGlobals();
});

test('the form for a client goes when another till gives the bill to somebody else', async () => {
  const { till } = openShop();
  till.dispatch({ type: 'Offline/STATUS_CHANGED', payload: { online: true } });
  const waiter = { vxUserId: 11, userRights: { AddOrChangeClient: true, LoyaltyClientsRegistry: true } };
  till.dispatch({ type: 'Waiter/SELECT_SUCCESS', waiter: waiter as never });
  const bill = await till.dispatch(addInvoice(null, 11));
  setOpenInvoice(bill);
  const giveTo = (client: { clientCardId: number | null; transferClientId: number | null }) =>
    act(async () => {
      till.dispatch(changeInvoice(client, bill));
      await till.dispatch(loadInvoiceClient(bill));
    });
  await giveTo({ clientCardId: INES, transferClientId: null });
  render(
    <Provider store={till as unknown as ReduxStore}>
      <ClientCardDrawer invoiceNo={bill} onClose={() => {}} />
    </Provider>,
  );
  fireEvent.click(screen.getByRole('button', { name: 'Edit' }));
  await screen.findByRole('button', { name: 'Save' });
  await giveTo({ clientCardId: null, transferClientId: ROWING_CLUB });
  expect(screen.getByRole('dialog').textContent).toContain('Seaham Bay Rowing Club');
  expect(screen.queryByRole('button', { name: 'Save' })).toBeNull();
});

// @vitest-environment jsdom
import { act, cleanup, renderHook } from '@testing-library/react';
import type { ReactNode } from 'react';
import { Provider } from 'react-redux';
import type { Store as ReduxStore } from 'redux';
import { afterEach, expect, test, vi } from 'vitest';
import { PaymentTypeId, PredefinedDineModeId } from '@/core/constants/enums';
import { addInvoice } from '@/features/billing/operations/addInvoice';
import type { BusinessClientWrapper, ClientCard } from '@/features/clients/types';
import { createInvoicePage } from '@/features/invoicePage/page/createInvoicePage';
import { openingChoices } from '@/features/invoicePage/page/operations/openingChoices';
import { onlyOnce } from '@/features/invoicePage/page/route';
import { useInvoiceOpening } from '@/features/invoicePage/page/useInvoiceOpening';
import { startPayment } from '@/features/payment/operations/startPayment';
import type { DineMode } from '@/features/webOrders/types';
import { closeShop, openShop } from '../testing/smallShop';

const TAKE_AWAY = 1;
const CHOSEN = 2;
const COMPANY = 3;

afterEach(() => {
  cleanup();
  closeShop();
});

test('the prices of a company hold on its bill, and a client without any leaves those that the waiter chose', async () => {
  const { till } = openShop();
  const inForce = { prices: {}, validSalePriceGroup: { validDays: [1, 2, 3, 4, 5, 6, 7] } };
  const data = Object.fromEntries([TAKE_AWAY, CHOSEN, COMPANY].map((id) => [id, { salePriceGid: id, ...inForce }]));
  till.dispatch({ type: 'SalePriceGroups/GET_SALE_PRICE_GROUPS_PRICES_SUCCESS', data });
  const dineModeId = PredefinedDineModeId.takeAway;
  const dineMode = { dineModeId, salePriceGid: TAKE_AWAY, usableInCurrentSalePoint: true };
  till.dispatch({ type: 'WebOrders/LOAD_DINE_MODES', dineModes: [dineMode as DineMode] });
  const invoiceNo = await till.dispatch(addInvoice(null, 11, dineModeId));
  const way = onlyOnce({ back: vi.fn(), replaceWith: vi.fn() });
  const page = createInvoicePage(invoiceNo, till.dispatch(openingChoices(invoiceNo)), way);
  const wrapper = ({ children }: { children: ReactNode }) => (
    <Provider store={till as unknown as ReduxStore}>{children}</Provider>
  );
  const opened = renderHook(() => useInvoiceOpening(page), { wrapper });
  const forced = () => page.getState().forcedSalePriceGid;
  expect(forced()).toBe(TAKE_AWAY);

  page.getState().setForcedSalePriceGid(CHOSEN);
  const card = { clientCardId: 7, balance: 10 } as ClientCard;
  act(() => void till.dispatch({ type: 'Clients/READ_CLIENT_CARD_SUCCESS', data: card }));
  expect(forced()).toBe(CHOSEN);

  const company = { transferClientId: 9, transferClient: { salePriceGid: COMPANY } } as BusinessClientWrapper;
  act(() => {
    till.dispatch({ type: 'Invoice/EDIT_LOCAL', invoiceNo, obj: { transferClientId: 9 } });
    till.dispatch({ type: 'Clients/READ_CLIENT_CARD_SUCCESS', data: company });
  });
  expect(forced()).toBe(COMPANY);

  // The next bill begins without them, and without the payment that the waiter was led away from.
  await act(() => till.dispatch(startPayment({ invoiceNo }, PaymentTypeId.cash)));
  opened.unmount();
  expect(till.getState().clientCards.selectedClient).toBeNull();
  expect(till.getState().payment.root).toMatchObject({ paymentType: null, active: false });
});

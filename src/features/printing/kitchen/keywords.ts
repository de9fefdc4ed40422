import dayjs from 'dayjs';
import { OrderType } from '@/core/constants/enums';
import type { RootState } from '@/core/store/state';
import { resolveClientCardForReceipt } from '@/features/clients/rules/invoiceClient';
import type { Invoice } from '@/features/invoice/types';
import { selectUser } from '@/features/users/selectors';
import { selectActiveWaiter } from '@/features/waiter/selectors';
import { getKitchenClientName } from '@/features/webOrders/rules/orderTexts';
import { selectDineMode, selectWebOrderOfInvoice } from '@/features/webOrders/selectors';
import type { KeywordMap } from '../layout/keywords';
import { printableLine } from '../layout/tokens';
import { getCompanyInfoConf, getPOSInfoConf } from '../receipt/companyInfo';
import { getInvoiceInfoConf } from '../receipt/invoiceInfo';
import { waiterKeywords } from '../receipt/prepareReceipt';
import { RECEIPT_TIME, timeKeywords } from '../receipt/times';
import { getWebOrderConf } from '../receipt/webOrder';
import type { KitchenOrder } from './types';

/** Who took the order: the waiter at the till, or the one whose bill it is. */
export const orderingWaiter = (state: RootState, { vxUserId }: Invoice) =>
  selectActiveWaiter(state) ?? selectUser(state, vxUserId);

/** What every paper for the kitchen says, whichever printer it is for. */
export const ticketKeywords = (
  state: RootState,
  { invoice, rows }: Pick<KitchenOrder, 'invoice' | 'rows'>,
  tokens: readonly string[],
): KeywordMap => ({
  ...getCompanyInfoConf(state),
  ...getPOSInfoConf(state),
  ...getInvoiceInfoConf(state, invoice, rows, [], tokens),
  ...waiterKeywords(orderingWaiter(state, invoice)),
  '{now}': dayjs().format(RECEIPT_TIME),
  ...timeKeywords(tokens),
});

export function orderKeywords(
  state: RootState,
  order: KitchenOrder,
  tokens: readonly string[],
  queueNumber: string,
): KeywordMap {
  const { invoice, isCancel } = order;
  const dineMode = selectDineMode(state, invoice.invoiceDineMode);
  const isTakenOut = dineMode?.orderType === OrderType.TakeAway || dineMode?.orderType === OrderType.Delivery;
  const webOrder = isTakenOut ? selectWebOrderOfInvoice(state, invoice.invoiceNo) : undefined;
  const client = resolveClientCardForReceipt(state.clientCards.selectedClient, invoice);
  const clientName = printableLine(getKitchenClientName(invoice, client, webOrder?.clientName));
  return {
    ...ticketKeywords(state, order, tokens),
    webOrderConf: webOrder ? { ...getWebOrderConf(state, invoice.invoiceNo), '{clName}': clientName } : {},
    '{clName}': clientName,
    '{DineMode}': dineMode?.dineModeName ?? '',
    '{queueNumber}': queueNumber,
    showQueueNumbers: !!queueNumber,
    isCancelReceipt: isCancel,
  };
}

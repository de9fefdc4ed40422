import { wasRefused } from '@/core/api/errors';
import { sendWrite } from '@/core/api/fetchData';
import type { RootState } from '@/core/store/state';
import type { ThunkAction } from '@/core/store/thunk';
import { ANSWER_TIME_LIMIT, withTimeLimit } from '@/core/utils/timeLimit';
import { actionTime } from '@/core/utils/timeStamps';
import { selectCashpointId } from '@/features/cashpoint/selectors';
import type { InvoiceExtraInfo, ServerInvoice } from '@/features/invoice/types';
import type { WebOrder } from '@/features/webOrders/types';
import type { BillInTurn } from './takeTurn';
import { hasHub, readBill } from './takeTurn';

/** Says on the bill of a web order which till accepts it: the order itself only tells that it is accepted. */
export const claimedBy = (
  state: RootState,
  { extraInfoJson }: Pick<ServerInvoice, 'extraInfoJson'>,
): InvoiceExtraInfo => ({
  ...extraInfoJson,
  webOrder: { ...extraInfoJson?.webOrder, acceptedIn: selectCashpointId(state) },
});

export const isClaimedElsewhere = (state: RootState, { extraInfoJson }: ServerInvoice): boolean => {
  const { acceptedIn } = extraInfoJson?.webOrder ?? {};
  return acceptedIn !== undefined && acceptedIn !== selectCashpointId(state);
};

const ATTEMPTS = 3;

async function write(header: Omit<ServerInvoice, 'invoiceRows'>): Promise<void> {
  for (let attempt = 1; ; attempt += 1) {
    try {
      await withTimeLimit(ANSWER_TIME_LIMIT, (signal) =>
        sendWrite('put', 'v2/Invoices/UpdateInvoiceHeader', header, { signal }),
      );
      return;
    } catch (error) {
      if (attempt === ATTEMPTS || wasRefused(error)) throw error;
    }
  }
}

/** Comes before the acceptance: should the answer to that get lost, the claim tells whose has arrived. */
export const claimOrder =
  ({ invoice }: WebOrder, inTurn: BillInTurn): ThunkAction<Promise<void>> =>
  async (_dispatch, getState) => {
    const state = getState();
    const bill = inTurn === undefined && hasHub(state) ? await readBill(invoice) : inTurn;
    if (!bill) return;
    const { invoiceRows: _, ...header } = bill;
    await write({ ...header, extraInfoJson: claimedBy(state, header), lastUpdateTime: actionTime() });
  };

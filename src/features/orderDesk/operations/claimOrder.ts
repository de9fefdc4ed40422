import { wasRefused } from '@/core/api/errors';
import { sendWrite } from '@/core/api/fetchData';
import type { RootState } from '@/core/store/state';
import type { ThunkAction } from '@/core/store/thunk';
import { ANSWER_TIME_LIMIT, withTimeLimit } from '@/core/utils/timeLimit';
import { actionTime } from '@/core/utils/timeStamps';
import { selectCashpointId } from '@/features/cashpoint/selectors';
import { selectInvoice } from '@/features/invoice/selectors';
import type { InvoiceExtraInfo, ServerInvoice } from '@/features/invoice/types';
import type { OrderAcceptance, WebOrder } from '@/features/webOrders/types';
import type { BillInTurn } from './takeTurn';
import { readBill } from './takeTurn';

type OrderNote = NonNullable<InvoiceExtraInfo['webOrder']>;
type Noted = Pick<ServerInvoice, 'extraInfoJson'>;

const withNote = ({ extraInfoJson }: Noted, note: OrderNote): InvoiceExtraInfo => ({
  ...extraInfoJson,
  webOrder: { ...extraInfoJson?.webOrder, ...note },
});

/** Says on the bill of a web order which till brings it to the kitchen: the order itself only tells that it is accepted. */
export const acceptedBy = (state: RootState, bill: Noted): InvoiceExtraInfo => {
  const own = selectCashpointId(state);
  return withNote(bill, { claimedIn: own, acceptedIn: own });
};

/**
 * Who cooks an accepted order. Each till writes its claim on the bill, looks whether the order is still new, accepts it, and
 * only then reads whose claim stands there. However long each of that takes, no two can find their own: the later one would
 * have seen the order accepted after writing its claim. It takes that back then, which may leave the order to the first one.
 */
export function cookOf(state: RootState, { extraInfoJson }: Noted): 'here' | 'elsewhere' | 'undecided' {
  const own = selectCashpointId(state);
  const { claimedIn = own, acceptedIn } = extraInfoJson?.webOrder ?? {};
  if (acceptedIn !== undefined) return acceptedIn === own ? 'here' : 'elsewhere';
  return claimedIn === own ? 'here' : 'undecided';
}

/** Nobody can take a claim back from a bill that has ended: whoever is named there last cooks. */
export function cooksEnded(state: RootState, { extraInfoJson }: Noted, { isOnlyClaimed }: OrderAcceptance): boolean {
  const { claimedIn, acceptedIn = claimedIn } = extraInfoJson?.webOrder ?? {};
  return acceptedIn === undefined ? !isOnlyClaimed : acceptedIn === selectCashpointId(state);
}

const ATTEMPTS = 3;

const write =
  ({ invoiceRows: _, ...bill }: ServerInvoice, note: OrderNote): ThunkAction<Promise<void>> =>
  async (dispatch, getState) => {
    const header = { ...bill, extraInfoJson: withNote(bill, note), lastUpdateTime: actionTime() };
    for (let attempt = 1; ; attempt += 1) {
      try {
        await withTimeLimit(ANSWER_TIME_LIMIT, (signal) =>
          sendWrite('put', 'v2/Invoices/UpdateInvoiceHeader', header, { signal }),
        );
        break;
      } catch (error) {
        if (attempt === ATTEMPTS || wasRefused(error)) throw error;
      }
    }
    // What is changed here next must not bring the note of before back.
    if (selectInvoice(getState(), bill.invoiceNo)) dispatch({ type: 'Socket/GOT_INVOICE', payload: header });
  };

export const claimOrder =
  ({ invoice }: WebOrder, inTurn: BillInTurn): ThunkAction<Promise<void>> =>
  async (dispatch, getState) => {
    const bill = inTurn === undefined ? await readBill(invoice) : inTurn;
    if (bill) await dispatch(write(bill, { claimedIn: selectCashpointId(getState()) }));
  };

export const isCookUnknown = ({ extraInfoJson }: Noted): boolean => extraInfoJson?.webOrder?.acceptedIn === undefined;

/** For an order that another till has accepted first: it may wait to hear whether this one cooks. */
export const takeBackClaim =
  (bill: ServerInvoice): ThunkAction<Promise<void>> =>
  async (dispatch, getState) => {
    const isOurs = bill.extraInfoJson?.webOrder?.claimedIn === selectCashpointId(getState());
    if (isOurs) await dispatch(write(bill, { claimedIn: undefined }));
  };

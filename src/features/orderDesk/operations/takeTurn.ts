import { addPosLog } from '@/core/log/appLogger';
import { perStore } from '@/core/store/holder';
import type { RootState } from '@/core/store/state';
import type { ThunkAction } from '@/core/store/thunk';
import { sleep } from '@/core/utils/time';
import { ANSWER_TIME_LIMIT, withTimeLimit } from '@/core/utils/timeLimit';
import { selectNumberBlock } from '@/features/counters/selectors';
import { activeInvoice } from '@/features/invoice/activeInvoiceStore';
import { getOpenInvoiceByInvoiceNo, isInvoiceNotFound } from '@/features/invoice/operations/readInvoice';
import { cashpointsShowing } from '@/features/invoice/rules/shownIn';
import type { ServerInvoice } from '@/features/invoice/types';

/** Accepting seldom takes longer: whoever still shows the bill then is probably only looking at it. */
const LONGEST_TURN = ANSWER_TIME_LIMIT;
const NEXT_LOOK = 200;
/** Not every back office writes down who shows the bill of a web order. One that does needs less than this. */
const NAMED_WITHIN = 2000;
/** After so many lost answers in a row there is no use in waiting: what comes next will fail as well, and say so. */
const MOST_FAILURES = 3;

/** The bill as the back office has it; null once it has ended, and nothing when nobody knows who else works at it. */
export type BillInTurn = ServerInvoice | null | undefined;

const showing = (bill: BillInTurn): number[] => cashpointsShowing(bill?.currentlyOpenedInPos);

export async function readBill(invoiceNo: number): Promise<ServerInvoice | null> {
  try {
    return await withTimeLimit(ANSWER_TIME_LIMIT, () => getOpenInvoiceByInvoiceNo(invoiceNo));
  } catch (error) {
    if (isInvoiceNotFound(error)) return null;
    throw error;
  }
}

/** The bill, once it is open in the right places. */
async function whenShown(
  invoiceNo: number,
  until: number,
  isRight: (cashpoints: readonly number[]) => boolean,
): Promise<BillInTurn> {
  let failures = 0;
  while (Date.now() < until && failures < MOST_FAILURES) {
    try {
      const bill = await readBill(invoiceNo);
      if (!bill || isRight(showing(bill))) return bill;
      failures = 0;
    } catch {
      failures += 1;
    }
    await sleep(NEXT_LOOK);
  }
  return undefined;
}

/** The bill, once the back office names this till on it, or has answered for long enough without doing so. */
function whenNamed(invoiceNo: number, until: number, own: number): Promise<BillInTurn> {
  let firstAnswer: number | undefined;
  return whenShown(invoiceNo, until, (cashpoints) => {
    firstAnswer ??= Date.now();
    return cashpoints.includes(own) || Date.now() - firstAnswer >= NAMED_WITHIN;
  });
}

/**
 * Shows the bill to the other tills as open here, and waits until it is open nowhere else. Each says so first and looks
 * then, so of two that do it at once at least one sees the other; the one with the higher number steps back.
 */
const awaitTurn =
  (invoiceNo: number, maySay: boolean): ThunkAction<Promise<BillInTurn>> =>
  async (dispatch, getState) => {
    const own = selectNumberBlock(getState()) ?? 0;
    const until = Date.now() + LONGEST_TURN;
    const look = (isRight: (cashpoint: number) => boolean) =>
      whenShown(invoiceNo, until, (cashpoints) => cashpoints.every(isRight));
    if (!maySay) return look((cashpoint) => cashpoint === own);
    for (;;) {
      dispatch({ type: 'Invoice/HOLD', held: invoiceNo });
      const bill = await whenNamed(invoiceNo, until, own);
      const others = showing(bill).filter((cashpoint) => cashpoint !== own);
      if (others.length === 0) return bill;
      if (others.every((cashpoint) => cashpoint > own)) return look((cashpoint) => cashpoint <= own);
      dispatch({ type: 'Invoice/HOLD', held: null });
      if (!(await look((cashpoint) => cashpoint > own))) return undefined;
    }
  };

/** Without a hub no till hears of another one. */
const hasHub = ({ socketStatus, config }: RootState): boolean =>
  socketStatus.status === 'connected' && !config.socketOff;

/** Of each till the hub knows one bill, so it takes one turn after the other. */
const turns = perStore(() => ({ last: Promise.resolve() }));

/**
 * Does something with the bill of an order while no other till does. Should another one show the bill for long, or the back
 * office not say, it is done all the same: who cooks is settled by `cookOf`.
 */
export const inTurn =
  <R>(invoiceNo: number, work: (bill: BillInTurn) => Promise<R>): ThunkAction<Promise<R>> =>
  async (dispatch, getState) => {
    if (!hasHub(getState())) return work(undefined);
    const queue = turns();
    const { last } = queue;
    let end = () => {};
    queue.last = new Promise((resolve) => {
      end = resolve;
    });
    await last;
    try {
      // What comes by itself doesn't take the name from the bill on the screen, which would be free for everybody.
      const { openInvoiceNo } = activeInvoice();
      const maySay = !openInvoiceNo || openInvoiceNo === invoiceNo;
      const bill = await dispatch(awaitTurn(invoiceNo, maySay));
      if (bill === undefined) void addPosLog(`Nobody knows whether another cashpoint works at bill ${invoiceNo}`);
      return await work(bill);
    } finally {
      // To the others it stays open here until its changes have arrived.
      dispatch({ type: 'Invoice/HOLD', held: null });
      end();
    }
  };

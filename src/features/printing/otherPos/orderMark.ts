import type { OutputList } from '../layout/tokens';
import { RAW_HEX_PREFIX } from '../layout/tokens';
import type { PrintParams } from '../types';

type Order = Pick<PrintParams, 'ofBill' | 'takesBack'>;

/** No bytes at all, so that tills which don't know what follows print nothing for it. */
const MARK = RAW_HEX_PREFIX + RAW_HEX_PREFIX;
const TAKES_BACK = '-';

/** The paper with the bill that it belongs to: the other till may have to print it behind or before what else it has. */
export const markOrder = (receipt: Readonly<OutputList>, { ofBill, takesBack }: Order): Readonly<OutputList> =>
  ofBill === undefined ? receipt : [...receipt, `${MARK}${ofBill}${takesBack ? TAKES_BACK : ''}`];

/** The paper as it was, and its bill. */
export function readOrder(receipt: Readonly<OutputList>): { receipt: Readonly<OutputList>; order: Order } {
  const last = receipt.at(-1) ?? '';
  const ofBill = Number.parseInt(last.slice(MARK.length), 10);
  if (!last.startsWith(MARK) || Number.isNaN(ofBill)) return { receipt, order: {} };
  const order = last.endsWith(TAKES_BACK) ? { ofBill, takesBack: true } : { ofBill };
  return { receipt: receipt.slice(0, -1), order };
}

import { groupBy } from '@/core/utils/lists';
import { precisionRound } from '@/core/utils/numbers';
import type { Row } from '../../backoffice/bills';
import { isCharge } from './catalogue';
import type { Ledger } from './ledger';
import type { World } from './machine';
import { lostInCents, soldRows } from './problems';
import { isFromOutside } from './webGuests';

const costOf = (rows: readonly Row[]): number =>
  rows.reduce((sum, { quantity, discountPrice }) => sum + quantity * discountPrice, 0);

/** Guests who paid for being served what others ate, twice, or not at all. */
export function* chargeProblems(
  { waived }: Ledger,
  { office, customs, meetings, money, shop }: World,
): Generator<string> {
  if (!customs.serviceCharge) return;
  for (const bill of office.tables.all('bills')) {
    const { header, merged } = bill;
    const { invoiceNo, closed, canceled } = header;
    // What others had ordered meanwhile isn't what the guest was asked for; nor can two waiters both be right. Without a
    // hub a till may learn that a dish was taken off only after it has charged for it. Of what doesn't fit somebody may have read.
    const isContested =
      money.wasTold(invoiceNo) ||
      (meetings.unaware.has(invoiceNo) && (closed || waived.has(invoiceNo) || !shop.hasHub));
    if (merged || canceled || isContested) continue;
    for (const [guest, ofGuest] of groupBy(soldRows(bill), ({ clientId }) => clientId)) {
      const due = precisionRound((costOf(ofGuest.filter((row) => !isCharge(row))) * customs.serviceCharge) / 100, 3);
      const charged = precisionRound(costOf(ofGuest.filter(isCharge)), 3);
      // What guests have ordered from outside costs what they were told, until somebody changes their bill.
      const isFree = waived.has(invoiceNo) || ofGuest.every(isFromOutside);
      if (Math.abs(charged - due) <= lostInCents(ofGuest, shop) || (charged === 0 && isFree)) continue;
      yield `guest ${guest} of bill ${invoiceNo} is charged ${charged} for the service, not ${due}`;
    }
  }
}

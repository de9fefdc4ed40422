import { DECIMALS_TO_ROUND } from '@/core/constants/formats';
import { groupBy } from '@/core/utils/lists';
import { precisionRound } from '@/core/utils/numbers';
import type { Products } from '@/features/catalog/stateTypes';
import type { ServiceCharge } from '@/features/config/types';
import { byPrecedence } from '@/features/invoice/rules/counterRows';
import { withoutTakenOff } from '@/features/invoice/rules/rows';
import type { InvoiceRowChange } from '@/features/invoice/stateTypes';
import type { InvoiceRow } from '@/features/invoice/types';

export interface ChargeSettings {
  serviceCharge: Pick<ServiceCharge, 'productId' | 'tax'>;
  products: Products;
  /** Guests whose charge was taken off by hand: they get none again, but one that another guest brought along must be right. */
  halted: readonly number[];
}

/** What makes the service charge of a bill right. */
export interface ChargePlan {
  changes: InvoiceRowChange[];
  surplus: InvoiceRow[];
  missing: { clientId: number; price: number }[];
}

function chargeOn(rows: readonly InvoiceRow[], { serviceCharge, products }: ChargeSettings): number {
  const base = rows
    .filter(({ productId }) => productId !== serviceCharge.productId && !products[productId]?.disableServiceTax)
    .reduce((sum, { quantity, discountPrice, plannedPrice }) => sum + quantity * (discountPrice ?? plannedPrice), 0);
  return precisionRound((base * serviceCharge.tax) / 100, DECIMALS_TO_ROUND);
}

/** One row for each guest who has something to be charged for. Guests who became one may have brought two. */
export function planServiceCharge(rows: readonly InvoiceRow[], settings: ChargeSettings): ChargePlan {
  const plan: ChargePlan = { changes: [], surplus: [], missing: [] };
  // What was taken off and stays by law may by now be for another guest than the row that takes it back.
  for (const [clientId, ofGuest] of groupBy(withoutTakenOff(rows), (row) => row.clientId)) {
    const price = chargeOn(ofGuest, settings);
    // Two tills may both have charged the guest, and must keep the same row.
    const charges = ofGuest
      .filter(({ productId }) => productId === settings.serviceCharge.productId)
      .toSorted(byPrecedence);
    const kept = price > 0 ? charges[0] : undefined;
    plan.surplus.push(...charges.filter((row) => row !== kept));
    if (!kept && price > 0 && !settings.halted.includes(clientId)) plan.missing.push({ clientId, price });
    if (kept && (kept.plannedPrice !== price || kept.discountPrice !== price)) {
      const { invoiceNo, rowId } = kept;
      plan.changes.push({ invoiceNo, rowId, plannedPrice: price, discountPrice: price });
    }
  }
  return plan;
}

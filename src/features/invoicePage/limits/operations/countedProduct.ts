import { wasAborted } from '@/core/api/errors';
import { addPosErrorLog } from '@/core/log/appLogger';
import { store } from '@/core/store/holder';
import { roundQuantity } from '@/core/utils/numbers';
import { hasPendingAdjust, postAdjustOffline } from '@/features/catalog/limits/operations/adjust';
import { getProductQuantityLimitAvailable } from '@/features/catalog/limits/operations/limits';
import { selectProduct } from '@/features/catalog/selectors';
import type { QuantityLimit } from '@/features/catalog/types';
import { selectInvoiceRows } from '@/features/invoice/selectors';
import type { InvoiceRow } from '@/features/invoice/types';
import { askToAdd } from '../prompts';
import type { CountedQuantities } from '../rules/quantities';
import { buildSyncMap, getProductRows, hasMultipliedModifier, sumSyncMap } from '../rules/quantities';
import { revertExcessQuantity } from './takeBack';

/** The bill on the screen; what was under way for it when it was left comes to nothing. */
export interface OpenBill {
  invoiceNo: number;
  isLeft: boolean;
}

/** One product on the open bill, and how much of it the back office has counted. One run at a time. */
export class CountedProduct {
  private counted: CountedQuantities = new Map();
  private isRunning = false;
  private isOutdated = false;
  private question: AbortController | undefined;

  constructor(
    private readonly bill: OpenBill,
    readonly productId: number,
  ) {}

  /** Takes a row's quantity as counted; nothing for a row that is gone. */
  count(rowId: number, quantity: number | undefined): void {
    const counted = new Map(this.counted);
    if (quantity === undefined) counted.delete(rowId);
    else counted.set(rowId, quantity);
    this.counted = counted;
  }

  /** The row is sold on another bill now, and whoever opens that takes it as counted. */
  letGo({ rowId, quantity }: InvoiceRow): void {
    const sold = roundQuantity(quantity - (this.counted.get(rowId) ?? 0));
    this.count(rowId, undefined);
    if (sold !== 0) this.post(sold);
  }

  /** Brings the back office's count in step with the rows. */
  sync(): void {
    if (this.isRunning) {
      this.isOutdated = true;
      this.question?.abort();
    } else if (this.uncounted() !== 0) {
      this.run().catch((error) => addPosErrorLog(`Quantity of product ${this.productId} not counted: ${error}`));
    }
  }

  /** The bill is left: what its rows hold beyond the count was sold. */
  leave(): void {
    this.question?.abort();
    const sold = this.uncounted();
    if (sold > 0) this.post(sold);
  }

  private rows(): InvoiceRow[] {
    return getProductRows(selectInvoiceRows(store.getState(), this.bill.invoiceNo), this.productId);
  }

  private uncounted(rows = this.rows()): number {
    return roundQuantity(sumSyncMap(buildSyncMap(rows)) - sumSyncMap(this.counted));
  }

  private post(sold: number): void {
    store.dispatch(postAdjustOffline(this.productId, -sold));
  }

  private async run(): Promise<void> {
    this.isRunning = true;
    try {
      while (!this.bill.isLeft && this.uncounted() !== 0) await this.countRows();
    } finally {
      this.isRunning = false;
      this.question = undefined;
    }
  }

  private async countRows(): Promise<void> {
    const state = store.getState();
    const rows = this.rows();
    const added = this.uncounted(rows);
    const isLimited = !!state.cashpoint.salePointAttributes.product_limits_enabled?.booleanValue;
    if (isLimited && state.offline.online && added > 0) return this.addRows(rows, added);
    if (isLimited) this.post(added);
    this.counted = buildSyncMap(rows);
  }

  private async addRows(rows: InvoiceRow[], added: number): Promise<void> {
    this.isOutdated = false;
    const limit = await this.getLimit();
    if (this.bill.isLeft || this.isOutdated || limit === 'aborted') return;
    const isShort = typeof limit === 'object' && limit.availableQuantity < added;
    if (isShort && !hasPendingAdjust(store.getState(), this.productId)) return this.addBeyond(limit, rows, added);
    if (limit !== 'unlimited') this.post(added);
    this.counted = buildSyncMap(rows);
  }

  private async getLimit(): Promise<QuantityLimit | 'unlimited' | 'unknown' | 'aborted'> {
    this.question = new AbortController();
    try {
      const limit = await getProductQuantityLimitAvailable(this.productId, this.question.signal);
      return typeof limit?.availableQuantity === 'number' ? limit : 'unlimited';
    } catch (error) {
      return wasAborted(error) ? 'aborted' : 'unknown';
    }
  }

  /** More than there is: the waiter decides. */
  private async addBeyond({ availableQuantity, productName }: QuantityLimit, rows: InvoiceRow[], added: number) {
    const state = store.getState();
    const addAnyway = await askToAdd({
      productId: this.productId,
      available: availableQuantity,
      productName: selectProduct(state, this.productId)?.productName ?? productName ?? String(this.productId),
      okOnly: hasMultipliedModifier(rows, selectInvoiceRows(state, this.bill.invoiceNo)),
    });
    if (this.bill.isLeft) return;
    if (addAnyway) {
      // Meanwhile other cashpoints may have changed the bill, and told the back office themselves.
      const present = this.rows();
      this.post(this.uncounted(present));
      this.counted = buildSyncMap(present);
      return;
    }
    const excess = roundQuantity(added - Math.max(0, availableQuantity));
    const allRows = selectInvoiceRows(store.getState(), this.bill.invoiceNo);
    const kept = await store.dispatch(revertExcessQuantity(this.rows(), allRows, this.counted, excess));
    if (this.bill.isLeft) return;
    const sold = roundQuantity(sumSyncMap(kept) - sumSyncMap(this.counted));
    if (sold > 0) this.post(sold);
    this.counted = kept;
  }
}

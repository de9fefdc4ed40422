import type { BackOffice } from '../backOffice';
import { cashpointsOf } from '../cashpoints';
import { entryKey, POS } from '../routes/configuration';
import type { KitchenOrderRow } from '../routes/kitchen';

const [NEW, IN_THE_MAKING, READY] = [1, 3, 6];
const MINUTE = 60_000;

/** How long a dish stays as it is, and what comes then. */
const STEPS = [
  { from: NEW, to: IN_THE_MAKING, after: MINUTE },
  { from: IN_THE_MAKING, to: READY, after: 4 * MINUTE },
] as const;

function goOn({ tables, tell }: Pick<BackOffice, 'tables' | 'tell'>, now: number): void {
  const changedRows = tables.all('kitchenOrderRows').flatMap((row): KitchenOrderRow[] => {
    const since = Date.parse((row.statusChanged as string | undefined) ?? row.addedTime);
    const step = STEPS.find(({ from, after }) => row.statusId === from && now - since >= after);
    if (!step) return [];
    const change = { statusId: step.to, statusChanged: new Date(now).toISOString() };
    const changed = tables.edit('kitchenOrderRows', `${row.orderId}-${row.rowId}`, change);
    return changed ? [changed] : [];
  });
  for (const { salePointId } of tables.all('salepoints')) {
    const content = changedRows.filter(
      ({ orderId }) => tables.get('kitchenOrders', orderId)?.salepointId === salePointId,
    );
    if (content.length > 0) tell({ event: 'KDS', action: 'Update', content }, cashpointsOf(tables, salePointId));
  }
}

/** Cooks who work off what the screens show, for guests who are called by their number. */
export function letCooksWork(office: Pick<BackOffice, 'tables' | 'tell'>): void {
  // Each till counts by itself: its letter tells its guests from those of the others.
  for (const { cashpointId, cashpointName } of office.tables.all('cashpoints')) {
    const settings = { booleanValue: true, textValue: cashpointName.slice(0, 1), intValue: 1 };
    const numbers = { section: POS, keyword: 'useQueueNumbers', cashpointId, ...settings };
    office.tables.put('configuration', entryKey(numbers), numbers);
  }
  setInterval(() => goOn(office, Date.now()), MINUTE / 3).unref();
}

import { groupBy } from '@/core/utils/lists';
import { roundQuantity } from '@/core/utils/numbers';
import type { KdsOrderRow } from '../types';
import { isNewer } from './order';

/** The latest of the rows, with what all of them come to. */
function merged(rows: readonly KdsOrderRow[]): KdsOrderRow {
  const latest = rows.reduce((newest, row) => (isNewer(row.addedTime, newest.addedTime) ? row : newest));
  const quantity = rows.reduce((sum, row) => sum + row.quantity, 0);
  return { ...latest, quantity: roundQuantity(quantity) };
}

const UNTIED = 'problematicRows';

/** One row for each row of a bill, however often the kitchen heard of it. What hangs on no bill stands by itself. */
export function groupKDSOrderRows(rows: readonly KdsOrderRow[]): KdsOrderRow[] {
  const groups = groupBy(rows, ({ invoice, invRowId }) => (invRowId ? `${invoice ?? ''}-${invRowId}` : UNTIED));
  return [...groups].flatMap(([key, group]) => (key === UNTIED || group.length === 1 ? group : merged(group)));
}

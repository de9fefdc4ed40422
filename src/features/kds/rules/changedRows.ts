import type { KdsOrderRow, KdsRowReference, KdsRowUpdate } from '../types';

type Rows = readonly KdsOrderRow[];

const keyOf = ({ orderId, rowId }: KdsRowReference): string => `${orderId}-${rowId}`;

/** Not every word on a row says which bill it is of. */
const withKnownInvoice = (row: KdsOrderRow, held: KdsOrderRow | undefined): KdsOrderRow =>
  !row.invoice && held?.invoice ? { ...row, invoice: held.invoice } : row;

const changed = (row: KdsOrderRow, changes: Partial<KdsOrderRow>): KdsOrderRow =>
  withKnownInvoice({ ...row, ...changes }, row);

export function updateOrderRows(
  rows: Rows,
  references: readonly KdsRowReference[],
  changes: Partial<KdsOrderRow>,
): KdsOrderRow[] {
  const keys = new Set(references.map(keyOf));
  const isMeant = (row: KdsOrderRow) => keys.has(keyOf(row));
  if (Object.keys(changes).length === 0 || !rows.some(isMeant)) return rows as KdsOrderRow[];
  return rows.map((row) => (isMeant(row) ? changed(row, changes) : row));
}

export const updateOrderRow = (
  rows: Rows,
  orderId: number,
  rowId: number,
  changes: Partial<KdsOrderRow>,
): KdsOrderRow[] => updateOrderRows(rows, [{ orderId, rowId }], changes);

const isWhole = (row: KdsRowUpdate): row is KdsOrderRow =>
  typeof row.productName === 'string' && typeof row.quantity === 'number';

/** Lays rows over the held ones in their places; new ones follow. A part of a row that nobody holds says not what to cook. */
function merge<R extends KdsRowUpdate>(
  held: Rows,
  incoming: readonly R[],
  join: (row: R, old: KdsOrderRow | undefined) => KdsRowUpdate,
): KdsOrderRow[] {
  if (incoming.length === 0) return held as KdsOrderRow[];
  const byKey = new Map(held.map((row) => [keyOf(row), row]));
  for (const row of incoming) {
    const joined = join(row, byKey.get(keyOf(row)));
    if (isWhole(joined)) byKey.set(keyOf(row), joined);
  }
  return [...byKey.values()];
}

/** What the hub tells of rows may be a part of their fields. */
export const socketRowUpdate = (rows: Rows, updates: readonly KdsRowUpdate[]): KdsOrderRow[] =>
  merge(rows, updates, (update, old) => (old ? changed(old, update) : update));

/** Whole rows take the places of the held ones. */
export const mergeKdsRows = (held: Rows, incoming: Rows): KdsOrderRow[] => merge(held, incoming, withKnownInvoice);

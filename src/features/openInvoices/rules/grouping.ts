import { PredefinedDineModeId } from '@/core/constants/enums';
import type { Invoice } from '@/features/invoice/types';
import { byTableName } from '@/features/tables/rules/order';
import type { ListItem, ListPreferences } from '../types';

/** The section of the bills without a table. */
export const NO_TABLE = '';

export interface GroupingRules extends Pick<ListPreferences, 'withoutTablePosition'> {
  hasTakeAway: boolean;
  isByTable: boolean;
}

export interface InvoiceGroups {
  takeAway: readonly ListItem[];
  dineIn: readonly ListItem[];
}

/** At a table or at the counter, not out of the house. */
export const eatsIn = ({ invoiceDineMode }: Pick<Invoice, 'invoiceDineMode'>): boolean =>
  !invoiceDineMode || invoiceDineMode === PredefinedDineModeId.fromTable;

function tablesInOrder(tables: Iterable<string>, withoutTable: ListPreferences['withoutTablePosition']): string[] {
  const place = withoutTable === 'first' ? -1 : 1;
  return [...tables].sort((a, b) => {
    if (a === NO_TABLE) return place;
    return b === NO_TABLE ? -place : byTableName(a, b);
  });
}

/** Divides the listed bills: what goes out of the house, and what is eaten in, by table where the shop has tables. */
export function groupInvoices(invoices: readonly Invoice[], rules: GroupingRules): InvoiceGroups {
  const takeAway: number[] = [];
  const byTable = new Map<string, number[]>();
  for (const invoice of invoices) {
    const { invoiceNo, tableId } = invoice;
    const table = (rules.isByTable && tableId) || NO_TABLE;
    const known = byTable.get(table);
    if (rules.hasTakeAway && !eatsIn(invoice)) takeAway.push(invoiceNo);
    else if (known) known.push(invoiceNo);
    else byTable.set(table, [invoiceNo]);
  }
  if (!rules.isByTable) return { takeAway, dineIn: byTable.get(NO_TABLE) ?? [] };
  const tables = tablesInOrder(byTable.keys(), rules.withoutTablePosition);
  return { takeAway, dineIn: tables.flatMap((table) => [table, ...(byTable.get(table) ?? [])]) };
}

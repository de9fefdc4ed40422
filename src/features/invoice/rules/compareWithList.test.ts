import { expect, test } from 'vitest';
import type { RowsThen } from '../stateTypes';
import { beer, bill, changedBill, minute } from '../testing/oneEvening';
import type { Invoice } from '../types';
import { compareWithList } from './compareWithList';
import type { InvoiceMarks } from './marks';
import { marked } from './marks';
import { mergeLoadedInvoices } from './mergeInvoices';
import { mergeLoadedRows } from './mergeRows';

/** The bill here when the list was asked for and when it came, and what else was known. */
interface Load {
  asked?: Invoice;
  now?: Invoice;
  isListed?: boolean;
  isOnItsWay?: boolean;
  endedHere?: number[];
  endedElsewhere?: [asked: number[], now: number[]];
}

const headers = (header?: Invoice) => new Map(header ? [[7, header]] : []);
const rowsOf = (header?: Invoice): RowsThen => ({ list: new Map(header ? [[7, [beer]]] : []), deletedRows: {} });

/** The table at which bill 7 sits after the list came; the list has it at table 9. */
function tableAfter({ asked, now, isListed, isOnItsWay = false, endedHere = [], endedElsewhere = [[], []] }: Load) {
  const list = isListed ? [{ invoiceNo: 7, tableId: '9', lastUpdateTime: minute(30) }] : [];
  const before = { headers: headers(asked), rows: rowsOf(asked), endedElsewhere: endedElsewhere[0] };
  const present = { headers: headers(now), endedHere, endedElsewhere: endedElsewhere[1] };
  const against = compareWithList(list, before, { ...present, isOnItsWay: () => isOnItsWay });
  const heads = mergeLoadedInvoices(present.headers, list, against);
  const rows = mergeLoadedRows({ invoices: list, rows: isListed ? [beer] : [] }, rowsOf(now), against);
  expect(rows.has(7), 'its rows are where the bill is').toBe(heads.has(7));
  return heads.get(7)?.tableId;
}

const here = { ...bill, tableId: '2' };
const unchanged = (marks: Partial<InvoiceMarks> = {}, fields: Partial<Invoice> = {}) => {
  const header = { ...marked(here, marks), ...fields };
  return { asked: header, now: header };
};

test.each<[string, Load, string | undefined]>([
  ['open there', { ...unchanged(), isListed: true }, '9'],
  ['closed there', unchanged(), undefined],
  ['closed there, the head changed here', unchanged({ isEdited: true }), '2'],
  ['closed there, a row added here', unchanged({ rowsAdded: true }), '2'],
  ['closed there, a row changed here', unchanged({ rowsEdited: true }), '2'],
  ['closed there, a row taken off here', unchanged({ deletedRows: [beer] }), '2'],
  ['closed there, waiting to be sent', { ...unchanged(), isOnItsWay: true }, '2'],
  ['closed there, and maybe signed here', unchanged({ signing: { closed: '', invoiceSum: 5, rowsCount: 1 } }), '2'],
  ['cancelled, whatever waits', { ...unchanged({ isEdited: true }, { canceled: true }), isOnItsWay: true }, undefined],
  ['never sent', unchanged({ synced: false }), '2'],
  ['being sent', { asked: here, now: marked(here, { fetching: true }), isListed: true }, '2'],
  ['was being sent', { asked: marked(here, { fetching: true }), now: here, isListed: true }, '2'],
  ['changed meanwhile', { asked: here, now: changedBill(12, { clientName: 'Ann' }, here), isListed: true }, '2'],
  ['sent meanwhile', { asked: here, now: marked(here, { confirmedEdits: 1 }) }, '2'],
  ['arrived there meanwhile', { asked: marked(here, { synced: false }), now: here }, '2'],
  ['heard of meanwhile', { now: here }, '2'],
  ['gone from here meanwhile', { asked: here, isListed: true }, undefined],
  ['closed here before', { isListed: true, endedHere: [7] }, undefined],
  ['came and ended there meanwhile', { isListed: true, endedElsewhere: [[], [7]] }, undefined],
  ['ended there before, and open again', { isListed: true, endedElsewhere: [[7], [7]] }, '9'],
])('a list of open bills comes: %s', (_, load, table) => {
  expect(tableAfter(load)).toBe(table);
});

test('a changed bill counts as ended there when the list lacks it, unless it arrived there only after the question', () => {
  const changed = changedBill(12, { clientName: 'Ann' }, here);
  const overOf = (asked: Invoice) => {
    const before = { headers: headers(asked), rows: rowsOf(asked), endedElsewhere: [] };
    const present = { headers: headers(changed), endedHere: [], endedElsewhere: [], isOnItsWay: () => true };
    return [...compareWithList([], before, present).over];
  };
  expect(overOf(changed)).toEqual([7]);
  expect(overOf(marked(changed, { synced: false }))).toEqual([]);
});

test('rows whose bill is nowhere leave', () => {
  const before = { headers: headers(), rows: rowsOf(here), endedElsewhere: [] };
  const present = { headers: headers(), endedHere: [], endedElsewhere: [], isOnItsWay: () => false };
  expect(compareWithList([], before, present).leave).toEqual(new Set([7]));
});

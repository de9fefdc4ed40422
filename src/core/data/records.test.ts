import { expect, test } from 'vitest';
import { listOf, listsByKey, recordsByKey } from './records';

interface Table {
  tableId: number;
  tableName: string;
  rooms?: unknown[];
}
const needs = { tableId: 'number', tableName: 'string' } as const;
const five = { tableId: 5, tableName: '5', rooms: [] };
const broken = [null, 'text', {}, { tableId: null, tableName: '6' }, { tableId: '7', tableName: '7' }];

test('a record that is not as it should be falls out alone, and no answer at all brings none', () => {
  const read = listOf<Table>(needs);
  expect(read([...broken, five], 'Tables')).toEqual([five]);
  expect([null, undefined, { some: 'thing' }].map((answer) => read(answer, 'Tables'))).toEqual([[], [], []]);
  expect(listOf<Table>({ rooms: 'list' })([five, { ...five, rooms: {} }], 'Tables')).toEqual([five]);
  expect(recordsByKey<Table>(needs)({ 5: five, 6: broken[3], 7: null }, 'Tables')).toEqual({ 5: five });
  expect(listsByKey<Table>(needs)({ bar: [five, null], hall: 'none' }, 'Tables')).toEqual({ bar: [five], hall: [] });
});

test('an empty text or list may come as nothing', () => {
  const read = listOf<Table>({ ...needs, rooms: 'list' });
  expect(read([{ tableId: 5, tableName: null }], 'Tables')).toEqual([{ tableId: 5, tableName: '', rooms: [] }]);
});

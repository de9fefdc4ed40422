import { expect, test } from 'vitest';
import type { InvoiceRow } from '../types';
import { setTare } from './rowStatus';
import { sortRowsByAddedTimeAndMasterRow } from './rows';

const CHARGE = { productId: 9, tax: 10, showAsTax: true };

const row = (rowId: number, addedAt: number, fields: Partial<InvoiceRow> = {}) =>
  ({ rowId, productId: 1, rowStatus: 0, addedTime: `2026-12-31T18:00:0${addedAt}`, ...fields }) as InvoiceRow;

test('a bill shows all that the guest is charged for, each side dish behind its main row', () => {
  const rows = [
    row(1, 0, { productId: CHARGE.productId }),
    row(2, 5),
    row(3, 7, { masterRowId: 4 }),
    row(4, 1, { masterRowId: 4 }),
    row(5, 6, { masterRowId: 4 }),
    row(6, 8, { masterRowId: 4, rowStatus: setTare(0) }),
    // Its main row was taken off at another till.
    row(7, 3, { masterRowId: 99 }),
  ];
  const shown = (withCharge?: boolean) =>
    sortRowsByAddedTimeAndMasterRow(rows, CHARGE, withCharge).map(({ rowId }) => rowId);
  expect(shown()).toEqual([4, 6, 5, 3, 7, 2, 1]);
  expect(shown(false)).toEqual([4, 6, 5, 3, 7, 2]);
});

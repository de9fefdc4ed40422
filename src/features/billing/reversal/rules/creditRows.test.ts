import { expect, test } from 'vitest';
import type { ClosedRow } from './creditRows';
import { creditRows } from './creditRows';

test('what is left of weighed goods can be given back to the gram', () => {
  const cheese = { rowId: 1, quantity: 1.1, canceledQuantity: 0.7 } as ClosedRow;
  const bill = { invoiceNo: 2, vxUserId: 3, firstRowId: 4, products: {}, now: 0 };
  expect(creditRows([{ rowId: 1, quantity: 0.4 }], [cheese], bill)).toMatchObject([
    { quantity: -0.4, minQuantity: -0.4 },
  ]);
});

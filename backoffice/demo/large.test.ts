/*
 * Puts a reduced large assortment on top of the demo and reads it back through one bound till:
 * barcodes, open bills with their rows, and the invoice counter. 50 bills of 20 rows make the 1000
 * rows expected.
 */
import { expect, it } from 'vitest';
import { createBackOffice } from '../backOffice';
import { bindTill } from '../boundTill';
import { Tables } from '../tables';
import { fillDemo } from './demo';
import { addLargeData } from './large';

it('serves a full evening of a large assortment', () => {
  const tables = new Tables();
  fillDemo(tables);
  addLargeData(tables, { products: 2000, barcodes: 3000, openBills: 50, rowsPerBill: 20 });
  const { ask } = bindTill(createBackOffice({ tables }), 1);
  expect(Object.keys(ask('GET', 'Products/BarCodes').data as object).length).toBeGreaterThan(3000);
  expect(ask('GET', 'Invoices').data).toMatchObject({ invoices: { length: 50 }, invoiceRows: { length: 1000 } });
  expect(ask('GET', 'Cashpoint/Counters').data).toMatchObject({ invoiceNo: 1_000_050 });
});

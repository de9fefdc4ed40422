import { afterAll, beforeAll, expect, it } from 'vitest';
import { SERVICE_PRODUCT } from '../backoffice/demo/catalog';
import { closeKitchen, printOn } from '../backoffice/demo/devices';
import { paperText } from '../backoffice/paper';
import type { Printer } from '../backoffice/printer';
import { startPrinter } from '../backoffice/printer';
import { entryKey, POS } from '../backoffice/routes/configuration';
import type { RunningBackOffice } from '../backoffice/server';
import { startBackOffice } from '../backoffice/server';
import { Till } from './till';
import { Waiter } from './waiter';

/** The right to change what the back office has. */
const CHANGE_SENT = 158;

let office: RunningBackOffice;
let receipts: Printer;
let ada: Waiter;

beforeAll(async () => {
  receipts = await startPrinter();
  office = await startBackOffice();
  printOn(office, { receipts: receipts.port });
  closeKitchen(office);
  // But for what the guests have read, waiters may change what they like.
  const changing = { section: POS, keyword: 'canChangeSplitInv', intValue: 1 };
  const serving = { section: POS, keyword: 'serviceTaxProductId', intValue: SERVICE_PRODUCT, floatValue: 10 };
  for (const entry of [changing, serving]) office.tables.put('configuration', entryKey(entry), entry);
  for (const { userGroupId, posRights } of office.tables.all('userGroups')) {
    office.tables.edit('userGroups', userGroupId, { posRights: { ...posRights, [CHANGE_SENT]: true } });
  }
  ada = new Waiter(await Till.openInHost(office), 'Ada Lindqvist');
  await ada.startDay('111122223333', '100 €');
});

afterAll(async () => {
  await ada?.till.close();
  await office?.stop();
  await receipts?.stop();
});

/** The bills of a table, with what stands on them. */
const billsAt = (table: string) =>
  office.tables
    .all('bills')
    .filter(({ header }) => header.tableId === table)
    .sort((a, b) => a.header.invoiceNo - b.header.invoiceNo)
    .map(({ header: { invoiceNo, invoiceSum }, rows }) => ({
      invoiceNo,
      invoiceSum,
      products: rows
        .filter(({ productId }) => productId !== SERVICE_PRODUCT)
        .map(({ productId }) => office.tables.get('products', productId)?.productName),
    }));

/** What the guests read: what each bill costs, by its number. A till that dies may print the same again. */
const papers = () =>
  Object.fromEntries(
    receipts.printed
      .map(paperText)
      .filter((text) => text.includes('YOUR BILL'))
      .map((text) => [/No\. (\d+)/.exec(text)?.[1], Number(/Total +([\d.]+)/.exec(text)?.[1])]),
  );

/** Three buns cost less together than one by one, and each guest pays for being served. */
async function order(table: string): Promise<void> {
  const bun = () => ada.find('bun', /^Cardamom bun/);
  await ada.press('New invoice', table);
  await bun();
  await ada.press('New guest', 'Cola');
  await bun();
  await ada.press('New guest');
  await bun();
  await ada.button('Pay 14.52 €').waitFor();
}

it.each([
  ['with the press', '5', 0],
  ['when the guests have their paper', '6', 1],
])('splits a table that pays apart wholly or not at all: the till dies %s', async (_, table, count) => {
  receipts.printed.length = 0;
  await order(table);
  await ada.press('Split invoice', 'By guest');
  await ada.page.getByTestId('labels.splitInvoice.currentInvoice').getByTestId('splitGuest-2').click();
  await ada.press('Print and split');
  await expect.poll(() => Object.keys(papers()).length).toBeGreaterThanOrEqual(count);
  await ada.till.kill();

  await ada.till.start();
  await ada.logIn();
  await ada.till.untilOnline();
  await ada.till.until(({ offline, printers }) => offline.outbox.length + printers.jobs.length === 0);
  const [whole, ...parts] = billsAt(table);
  const products = [whole, ...parts].flatMap((bill) => bill?.products);
  expect(products.sort()).toEqual(['Cardamom bun', 'Cardamom bun', 'Cardamom bun', 'Cola']);
  expect(papers()).toEqual(Object.fromEntries(parts.map(({ invoiceNo, invoiceSum }) => [invoiceNo, invoiceSum])));
  if (count > 0) expect(parts).toMatchObject([{ invoiceSum: 8.58 }]);
});

it('lets only a manager take off what the guests have read', async () => {
  const [open, printed] = billsAt('6').map(({ invoiceNo }) => ada.page.getByTestId(`invoice:${invoiceNo}`));
  await open?.click();
  await ada.button('Cardamom bun -1').first().waitFor();
  await ada.press('Back');
  await printed?.click();
  await ada.button('Cardamom bun +1').waitFor();
  expect(await ada.button('Cardamom bun -1').count()).toBe(0);
  await ada.callManager('Marta Keller');
  await ada.press('Cardamom bun -1');
  expect(ada.till.errors).toEqual([]);
});

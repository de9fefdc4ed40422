import { afterAll, beforeAll, beforeEach, expect, test } from 'vitest';
import { PaymentTypeId } from '@/core/constants/enums';
import type { TillStore } from '@/core/store/createTillStore';
import { addInvoice } from '@/features/billing/operations/addInvoice';
import { handleInvoiceSubmitOnClose } from '@/features/billing/operations/submitInvoice';
import { addRow } from '@/features/billing/ordering/operations/addRow';
import { mergeInvoices } from '@/features/billing/regrouping/operations/mergeInvoices';
import { payWithPoints } from '@/features/clientPayments/points/payWithPoints';
import { selectPointsSpentElsewhere } from '@/features/clientPayments/points/pointsOfClient';
import { requestClientCard } from '@/features/clients/operations/readClients';
import { cardOf } from '@/features/clients/rules/client';
import { resolveClientCardForReceipt } from '@/features/clients/rules/invoiceClient';
import type { ClientCard } from '@/features/clients/types';
import { addClientCardToInvoice } from '@/features/crm/operations/addClientCardToInvoice';
import { editInvoiceRow } from '@/features/invoice/actions';
import { setClosingInvoice, setOpenInvoice } from '@/features/invoice/activeInvoiceStore';
import { getToPaySum } from '@/features/invoice/rules/payments';
import { selectInvoice, selectInvoiceRows } from '@/features/invoice/selectors';
import type { Invoice } from '@/features/invoice/types';
import { closeBill } from '@/features/payment/closing/closeBill';
import { processInvoicePayment } from '@/features/payment/operations/processInvoicePayment';
import { startPaymentWithType } from '@/features/payment/operations/startPayment';
import { amountsOf } from '@/features/payment/rules/amounts';
import type { PrintedClient } from '@/features/printing/layout/keywords';
import { printInvoiceByNumber } from '@/features/printing/operations/reprint';
import { buildClientCardReceiptConf } from '@/features/printing/receipt/clientCard';
import { productNamed } from '../../../backoffice/demo/catalog';
import { orderedRow } from '../testing/orderedRow';
import type { Shop } from '../testing/wholeTills';
import { ADA, allSent, startShop } from '../testing/wholeTills';

/** Has 70 points. An espresso costs 40 and earns 5, a cappuccino costs 60 and earns 10. */
const KATRI = 3;

let shop: Shop;
let till: TillStore;
let bill: number;

const state = () => till.getState();
const header = () => selectInvoice(state(), bill) as Invoice;
const rowIds = () => selectInvoiceRows(state(), bill).map(({ rowId }) => rowId);
const cardAtOffice = async () => (await requestClientCard({ clientCardId: KATRI })) as ClientCard;
const pointsOnPaper = () => {
  const card = resolveClientCardForReceipt(state().clientCards.selectedClient, header()) as PrintedClient;
  const rows = selectInvoiceRows(state(), bill);
  const paper = buildClientCardReceiptConf(state(), header(), card, rows, ['{bonusPointBlock}']);
  return ['Before', ''].map((when) => Number(paper[`{cardPointBalance${when}}`]));
};

async function begin(...products: string[]): Promise<void> {
  bill = await till.dispatch(addInvoice(null, ADA));
  setOpenInvoice(bill);
  for (const name of products) till.dispatch(addRow(orderedRow(bill, productNamed(name).productId)));
  await till.dispatch(addClientCardToInvoice(await cardAtOffice(), { invoiceNo: bill }));
}

async function payTheRest(): Promise<void> {
  const amounts = amountsOf(header(), getToPaySum(header()));
  await till.dispatch(processInvoicePayment(header(), PaymentTypeId.cash, amounts));
  till.dispatch(closeBill(bill, {}));
  setClosingInvoice(null);
  setOpenInvoice(null);
  till.dispatch(handleInvoiceSubmitOnClose(bill, true, { vxUserId: ADA }));
  await allSent(till);
}

beforeAll(async () => {
  shop = await startShop();
  till = await shop.workAt(1);
});
afterAll(() => shop.stop());
beforeEach(() => void till.dispatch({ type: 'Clients/CLEAR_CLIENT_CARDS' }));

test('points are spent once and earned on money alone, and paper and back office agree about them', async () => {
  await begin('Espresso', 'Cappuccino');
  const [espresso = 0] = rowIds();
  till.dispatch(payWithPoints(bill, [espresso]));
  expect(header().invoiceSum).toBe(8);
  expect(pointsOnPaper()).toEqual([70, 40]);
  const first = bill;

  // The bill is still open, so the back office has all of them; they can't pay for the next one, too.
  await begin('Cappuccino');
  expect(selectPointsSpentElsewhere(state(), KATRI, bill)).toBe(40);
  expect(selectPointsSpentElsewhere(state(), KATRI, first)).toBe(0);

  bill = first;
  setOpenInvoice(bill);
  await payTheRest();
  expect(await cardAtOffice()).toMatchObject({ bonusPointsBalance: 40 });
  expect(selectPointsSpentElsewhere(state(), KATRI, 0)).toBe(0);
  // Printed once more, the receipt tells what it told then.
  await till.dispatch(printInvoiceByNumber(first));
  const again = JSON.stringify(state().printers.jobs.at(-1));
  expect(again).toMatch(/Points before[^\d]*70\..*Earned[^\d]*10\..*Spent[^\d]*40\..*Points now[^\d]*40\./);
});

test('points go back with the choice, and nothing changes while the guest pays elsewhere', async () => {
  await begin('Espresso');
  till.dispatch(payWithPoints(bill, rowIds()));
  expect(header().invoiceSum).toBe(0);
  till.dispatch({ type: 'Invoice/EDIT_LOCAL', invoiceNo: bill, obj: { invoiceLockMode: 1 } });
  expect(till.dispatch(payWithPoints(bill, []))).toBe(false);
  expect(header().invoiceSum).toBe(0);
  till.dispatch({ type: 'Invoice/EDIT_LOCAL', invoiceNo: bill, obj: { invoiceLockMode: 0 } });
  expect(till.dispatch(payWithPoints(bill, []))).toBe(true);
  expect(header().invoiceSum).toBe(8);
});

test('a coffee that was paid with points costs money again on the bill of somebody else', async () => {
  const other = await till.dispatch(addInvoice(null, ADA));
  till.dispatch(addRow(orderedRow(other, productNamed('Cappuccino').productId)));
  await begin('Espresso');
  till.dispatch(payWithPoints(bill, rowIds()));
  setOpenInvoice(null);
  expect(await till.dispatch(mergeInvoices([other, bill], ADA))).toBe(other);
  expect(selectInvoiceRows(state(), other).map(({ discountPrice }) => discountPrice)).toEqual([8, 8]);
});

test('bonus money that has paid a part is not there again for the rest', async () => {
  await begin('Espresso');
  const bonusBalance = () => cardOf(state().clientCards.selectedClient)?.bonusBalance ?? 0;
  const before = bonusBalance();
  await till.dispatch(processInvoicePayment(header(), PaymentTypeId.bonusPayment, amountsOf(header(), 5)));
  await till.dispatch(startPaymentWithType(header(), PaymentTypeId.bonusPayment));
  expect(bonusBalance()).toBeCloseTo(before - 5);
});

test('what bonus money has paid, or the house, earns no points, neither on paper nor at the back office', async () => {
  shop.office.tables.edit('clientCards', KATRI, { bonusBalance: 40 });
  await begin('Espresso', 'Cappuccino', 'Espresso');
  const onTheHouse = { invoiceNo: bill, rowId: rowIds()[2] ?? 0, discountPrice: 0, discountEnabled: false };
  till.dispatch(editInvoiceRow(onTheHouse, { calculateDiscounts: false }));
  const [before = 0] = pointsOnPaper();
  // All of the espresso, and half of the cappuccino.
  await till.dispatch(processInvoicePayment(header(), PaymentTypeId.bonusPayment, amountsOf(header(), 12)));
  expect(pointsOnPaper()).toEqual([before, before + 5]);
  await payTheRest();
  expect(await cardAtOffice()).toMatchObject({ bonusPointsBalance: before + 5 });
});

import { afterAll, beforeAll, expect, it } from 'vitest';
import type { CardTerminal } from '../backoffice/cardTerminal';
import { startCardTerminal } from '../backoffice/cardTerminal';
import { plugInCardTerminal } from '../backoffice/demo/cardTerminal';
import { closeKitchen, printOn } from '../backoffice/demo/devices';
import { paperText } from '../backoffice/paper';
import type { Printer } from '../backoffice/printer';
import { startPrinter } from '../backoffice/printer';
import type { RunningBackOffice } from '../backoffice/server';
import { startBackOffice } from '../backoffice/server';
import { pressTwice } from './pressTwice';
import { Till } from './till';
import { Waiter } from './waiter';

let office: RunningBackOffice;
let receipts: Printer;
let terminal: CardTerminal;
let marta: Waiter;

beforeAll(async () => {
  [receipts, terminal] = await Promise.all([startPrinter(), startCardTerminal()]);
  office = await startBackOffice();
  printOn(office, { receipts: receipts.port });
  closeKitchen(office);
  plugInCardTerminal(office, terminal.port);
  marta = new Waiter(await Till.openInHost(office), 'Marta Keller');
  await marta.startDay('111122223333', '100 €');
});

afterAll(async () => {
  await marta?.till.close();
  await Promise.all([office?.stop(), receipts?.stop(), terminal?.stop()]);
});

/** What went back to guests, bill by bill: how, and how much. */
const credits = () =>
  office.tables.all('bills').flatMap(({ header }) =>
    header.invToBeCancel
      ? [
          {
            closed: !!header.closed,
            paid: header.payments.map(({ paymentType, paymentSum }) => [paymentType, paymentSum]),
          },
        ]
      : [],
  );

const takings = () => office.tables.all('shifts').map(({ shift }) => shift.sale);
const byCard = () => terminal.transactions.map(({ amount }) => amount / 100);

/** Somebody has second thoughts about all of it. */
async function takeBack(sum: string): Promise<void> {
  const { page } = marta;
  await page.getByText('Actions').first().click();
  await page.getByText('Invoice history').first().click();
  await page.getByRole('button', { name: sum }).first().click();
  await marta.press('Credit invoice');
  await page.getByRole('checkbox', { name: 'Select all' }).click();
  await pressTwice(marta.button('Confirm'));
}

it('gives back once what was paid by card and in cash, though every answer on the way gets lost', async () => {
  await marta.press('New invoice', '5', 'Margherita', 'Cola', 'Pay 17.70 €');
  await marta.press('Card', '1', '0', 'Start payment');
  await marta.pay('Cash');
  await marta.finish();
  await expect.poll(takings).toEqual([17.7, 17.7]);

  terminal.courses.push({ answerLost: true });
  office.disturbances.add('POST Invoices/AddInvoice', { kind: 'cutAfter' }, 1);
  await takeBack('17.70 €');
  await pressTwice(marta.button('Yes'));
  await marta.button(/Pay -7.70 €/).click();
  await marta.pay('Cash');
  await marta.finish();
  await expect.poll(credits).toEqual([
    {
      closed: true,
      paid: [
        [2, -10],
        [1, -7.7],
      ],
    },
  ]);
  await expect.poll(takings).toEqual([0, 0]);
  expect(byCard()).toEqual([10, -10]);
  await expect
    .poll(() => receipts.printed.map(paperText).filter((text) => text.includes('Gives back')))
    .toHaveLength(1);

  // The list knows of it by now, and gives nothing back again.
  const { page } = marta;
  await page.getByRole('button', { name: '-17.70 €' }).waitFor();
  await page.getByRole('button', { name: /[^-]17.70 €/ }).click();
  await marta.press('Reverse card payment');
  await page.getByRole('button', { name: 'Card 10.00 €' }).waitFor();
  expect(await page.getByRole('button', { name: 'Card 10.00 €' }).isDisabled()).toBe(true);
  await marta.press('Cancel', 'Back');
});

it('gives no cash for what may have gone back to the card already', async () => {
  await marta.press('New invoice', '6', 'Cola', 'Pay 4.20 €', 'Card', 'Start payment');
  await marta.finish();
  terminal.courses.push({ takes: 3000 });
  await takeBack('4.20 €');
  await marta.press('Yes');
  await expect.poll(() => terminal.asked.at(-1)).toBe('ReverseTransaction');
  // It gives the money back, but nobody can ask it any more.
  const { port, transactions } = terminal;
  await terminal.stop();
  await expect.poll(byCard).toEqual([10, -10, 4.2, -4.2]);
  // Nobody looks at the terminal's receipt.
  await marta.page.getByRole('dialog', { name: 'Did the money go back' }).getByRole('button', { name: 'No' }).click();
  await marta.page.getByText('It is not clear yet').waitFor();
  terminal = await startCardTerminal({ port });
  terminal.transactions.push(...transactions);
  await marta.press('Try again');
  await marta.button(/^Close invoice/).waitFor();
  expect(byCard()).toEqual([10, -10, 4.2, -4.2]);
  await expect.poll(credits).toContainEqual({ closed: false, paid: [[2, -4.2]] });
});

/*
 * Walks through the pages under Actions at a till that has taken one cash payment, so that the
 * invoice history has a bill to show. The stops lean on their order: some press a button on what
 * the stop before has left open, others go to their page anew through openPage. Whoever moves a
 * stop has to look at how the one before it ends.
 */
import type { Area } from '../stops';
import type { Visitor } from '../visitor';

const openPage = async (visitor: Visitor, page: string, ...buttons: (string | RegExp)[]): Promise<void> => {
  await visitor.open('Actions', page);
  await visitor.press(...buttons);
};

export const actions: Area = {
  async begin(visitor) {
    await visitor.beginWork();
    await visitor.openPayment('Cash', 'Espresso', 'Margherita');
    await visitor.press('Confirm');
    // Looked for inside the dialog, as the button pressed just before has the same name.
    await visitor.dialog.getByRole('button', { name: 'Confirm' }).click();
  },
  stops: {
    shift: (visitor) => openPage(visitor, 'Shift'),
    cashIn: (visitor) => visitor.press('Cash in'),
    cashOut: (visitor) => openPage(visitor, 'Shift', 'Cash out'),
    history: (visitor) => openPage(visitor, 'Invoice history'),
    historyFilter: (visitor) => visitor.press('Filter'),
    closedBill: (visitor) => openPage(visitor, 'Invoice history', /^1000001/),
    closedBillByMail: (visitor) => visitor.press('Send by email'),
    otherPaymentType: (visitor) => openPage(visitor, 'Invoice history', /^1000001/, 'Change payment type'),
    creditInvoice: (visitor) => openPage(visitor, 'Invoice history', /^1000001/, 'Credit invoice'),
    // Carries on from creditInvoice, whose rows must still be on the screen.
    creditedRows: async (visitor) => {
      await visitor.page.getByRole('checkbox', { name: 'Select all' }).click();
      await visitor.press('Confirm');
    },
    cardTerminal: (visitor) => openPage(visitor, 'Card terminal'),
    reverseCardPayment: (visitor) => visitor.press('Reverse card payment'),
    lastTransactions: (visitor) => openPage(visitor, 'Card terminal', 'Last transactions'),
    terminalParameters: (visitor) => openPage(visitor, 'Card terminal', 'Set Parameters'),
    reports: (visitor) => openPage(visitor, 'Reports'),
    // A name given as a string matches part of a name, in upper or lower case: "Payment types"
    // fits "POS payment types" too. Without first() the click would fail on two tabs.
    reportOfPayments: (visitor) => visitor.page.getByRole('tab', { name: 'Payment types' }).first().click(),
    reportOfPosPayments: (visitor) => visitor.page.getByRole('tab', { name: 'POS payment types' }).click(),
    shiftHistory: (visitor) => openPage(visitor, 'Reports', 'Shift history'),
    posPause: (visitor) => openPage(visitor, 'POS pause'),
    // nth counts from zero, so this is the second Pause button.
    pauseThisPos: (visitor) => visitor.button('Pause').nth(1).click(),
    writeOff: (visitor) => openPage(visitor, 'Write-off'),
    writeOffRow: (visitor) => visitor.press('Add row'),
  },
};

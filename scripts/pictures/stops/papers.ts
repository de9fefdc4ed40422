/*
 * Makes the till print, for the sake of the papers rather than the screens: after each stop's
 * pictures the walker collects what was printed and stores it next to them. The language for
 * printing is set before work begins. The temporary invoice is printed from the bill that
 * kitchenTicket leaves open.
 */
import type { Area } from '../stops';

/** What comes out of the printers, in the shop's own language; the screens behind it stand elsewhere. */
export const papers: Area = {
  async begin(visitor) {
    visitor.printInLanguage();
    await visitor.beginWork();
  },
  stops: {
    kitchenTicket: async (visitor) => {
      await visitor.openBill('Espresso');
      await visitor.order('Grilled sirloin 200 g', 'Medium', 'Sweet potato fries on the side');
      await visitor.press('Send');
    },
    temporaryInvoice: (visitor) => visitor.press('Temp. invoice'),
    receipt: async (visitor) => {
      await visitor.openPayment('Cash', 'Espresso', 'Margherita');
      await visitor.press('50 €', 'Confirm');
      // A click turns the box over, so this relies on it being empty at first.
      await visitor.page.getByRole('checkbox', { name: 'Print receipt' }).click();
      await visitor.dialog.getByRole('button', { name: 'Confirm' }).click();
    },
    guestDisplay: async (visitor) => {
      await visitor.openBill('Espresso', 'Cola');
      const display = await visitor.openGuestDisplay();
      await display.getByText('Cola').waitFor();
      // A returned page is pictured as a window of its own, and no papers are collected for it.
      return display;
    },
    cashIn: async (visitor) => {
      await visitor.open('Actions', 'Shift');
      await visitor.press('Cash in');
      await visitor.dialog.getByRole('button', { name: '50 €' }).click();
      await visitor.dialog.getByRole('button', { name: 'Confirm' }).click();
    },
    shiftReport: async (visitor) => {
      await visitor.open('Actions', 'Reports');
      await visitor.press('Print');
    },
  },
};

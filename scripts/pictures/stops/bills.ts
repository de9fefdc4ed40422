/*
 * Shows the home screen with its open bills, first without any and then with three, as a list and
 * as a plan of tables. The bills opened for the list serve the later stops too, so the order
 * counts.
 */
import type { Area } from '../stops';

export const bills: Area = {
  begin: (visitor) => visitor.beginWork(),
  stops: {
    // Has to come first, while this walk hasn't opened a bill yet.
    none: (visitor) => visitor.goHome(),
    list: async (visitor) => {
      for (const dish of ['Espresso', 'Margherita', 'Cola']) await visitor.openBill(dish);
      await visitor.goHome();
    },
    menu: (visitor) => visitor.at('openInvoiceAction').click(),
    settings: async (visitor) => {
      await visitor.goHome();
      await visitor.press('Open invoice settings');
    },
    chooseTable: async (visitor) => {
      await visitor.goHome();
      await visitor.press('New invoice');
    },
    chooseTableOnPlan: (visitor) => visitor.press('Plan'),
    plan: async (visitor) => {
      await visitor.goHome();
      await visitor.press('Plan');
    },
    // Several names may begin with a 5, so the first is taken.
    tableOnPlan: (visitor) => visitor.button(/^5/).first().click(),
    merge: async (visitor) => {
      await visitor.goHome();
      // The stops before have turned to the plan, and the bills to merge are picked from the list.
      await visitor.press('List');
      await visitor.at('openInvoiceAction').click();
      await visitor.text('Merge invoices').click();
    },
  },
};

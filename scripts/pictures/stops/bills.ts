import type { Area } from '../stops';

export const bills: Area = {
  begin: (visitor) => visitor.beginWork(),
  stops: {
    none: (visitor) => visitor.goHome(),
    list: async (visitor) => {
      for (const dish of ['Espresso', 'Margherita', 'Cola']) await visitor.openBill(dish);
      await visitor.goHome();
    },
    plan: async (visitor) => {
      await visitor.press('New invoice', '5', 'Espresso');
      await visitor.goHome();
      await visitor.press('Plan');
    },
    settings: async (visitor) => {
      await visitor.press('List');
      await visitor.press('Open invoice settings');
    },
    chooseTable: async (visitor) => {
      await visitor.goHome();
      await visitor.press('New invoice');
    },
    chooseTableOnPlan: (visitor) => visitor.press('Plan'),
  },
};

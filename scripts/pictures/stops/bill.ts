import type { Area } from '../stops';

export const bill: Area = {
  begin: (visitor) => visitor.beginWork(),
  stops: {
    empty: async (visitor) => {
      await visitor.goHome();
      await visitor.press('New invoice', '5');
    },
    rows: (visitor) => visitor.openBill('Espresso', 'House lager 0.5 l', 'French fries'),
    row: (visitor) => visitor.press(/^1x House lager/),
    options: async (visitor) => {
      await visitor.openBill();
      await visitor.press('Grilled sirloin 200 g');
    },
    search: async (visitor) => {
      await visitor.openBill();
      await visitor.press('Search products');
    },
    menu: async (visitor) => {
      await visitor.openBill('Espresso', 'Cola');
      await visitor.press('Menu');
    },
    discounts: (visitor) => visitor.openFunction('Discounts'),
    split: (visitor) => visitor.openFunction('Split invoice', 'Espresso', 'Cola'),
    courses: (visitor) => visitor.openFunction('Call course'),
    giftCard: (visitor) => visitor.openFunction('Gift card'),
    discountCodes: (visitor) => visitor.openFunction('Discount codes'),
    partnerApp: (visitor) => visitor.openFunction('Add Forus partner'),
    table: (visitor) => visitor.openFunction('Edit Table'),
    void: (visitor) => visitor.openFunction('Void invoice'),
    clients: (visitor) => visitor.openFunction('Clients'),
    newClient: (visitor) => visitor.press('New client'),
    superuser: (visitor) => visitor.openFunction('Superuser'),
    priceLists: (visitor) => visitor.openFunction('Price lists'),
    tempBill: (visitor) => visitor.openFunction('Temp. invoice'),
  },
};

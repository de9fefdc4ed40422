import type { Area } from '../stops';

export const orders: Area = {
  begin: (visitor) => visitor.beginWork(),
  stops: {
    webOrders: (visitor) => visitor.open(/^Web orders/),
    webOrderSettings: (visitor) => visitor.press('Web order settings'),
    kitchen: async (visitor) => {
      await visitor.openBill('Espresso', 'Margherita');
      await visitor.press('Send');
      await visitor.open(/^Kitchen/);
    },
    kitchenSettings: (visitor) => visitor.press('Kitchen display settings'),
    queue: (visitor) => visitor.open(/^Queue/),
    queueSettings: (visitor) => visitor.press('Queue settings'),
    saleOrders: (visitor) => visitor.open(/^Orders/),
    saleOrder: (visitor) => visitor.press(/^Order 101/),
    tickets: (visitor) => visitor.open(/^Tickets/),
  },
};

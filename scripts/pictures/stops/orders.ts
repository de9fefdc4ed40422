/*
 * Visits the lists of orders: web orders, kitchen, queue, sale orders and tickets. Names are
 * mostly given as patterns tied to their beginning, so whatever follows the name on a button
 * doesn't matter. Stops that only press something, such as webOrderInfo or queueSettings, need the
 * list opened by the stop before them; the others open their list themselves.
 */
import type { Area } from '../stops';

export const orders: Area = {
  begin: (visitor) => visitor.beginWork(),
  stops: {
    webOrders: (visitor) => visitor.open(/^Web orders/),
    webOrderInfo: (visitor) => visitor.press('More info'),
    preparationTime: async (visitor) => {
      // Opening the list again lets this stop be repeated by itself, as takePicture does when a
      // phone has closed the dialog.
      await visitor.open(/^Web orders/);
      await visitor.press(/^Preparation time/);
    },
    webOrderWish: async (visitor) => {
      await visitor.open(/^Web orders/);
      // Either dish will do, whichever the order holds.
      await visitor.press(/^1x (Green salad|Cheeseburger)/);
    },
    declineOrder: async (visitor) => {
      await visitor.open(/^Web orders/);
      await visitor.press('Decline');
    },
    webOrderSettings: async (visitor) => {
      await visitor.open(/^Web orders/);
      await visitor.press('Web order settings');
    },
    pausedProducts: async (visitor) => {
      await visitor.open(/^Web orders/);
      await visitor.press('Paused products');
    },
    allOrdersReady: async (visitor) => {
      await visitor.open(/^Web orders/);
      await visitor.press('Mark all orders as ready');
    },
    acceptedOrder: async (visitor) => {
      await visitor.open(/^Web orders/);
      await visitor.press(/^Send to kitchen/);
    },
    kitchen: async (visitor) => {
      await visitor.openBill('Espresso', 'Margherita');
      // Something is sent first, so the kitchen has a fresh order to show.
      await visitor.press('Send');
      await visitor.open(/^Kitchen/);
    },
    kitchenSettings: (visitor) => visitor.press('Kitchen display settings'),
    queue: (visitor) => visitor.open(/^Queue/),
    queueSettings: (visitor) => visitor.press('Queue settings'),
    saleOrders: (visitor) => visitor.open(/^Orders/),
    saleOrderFilter: (visitor) => visitor.press('Filter'),
    saleOrder: async (visitor) => {
      await visitor.open(/^Orders/);
      await visitor.press(/^Order 101/);
    },
    tickets: (visitor) => visitor.open(/^Tickets/),
    unknownTicket: async (visitor) => {
      // Works on the screen left by tickets, which may hold only one text field, as the locator
      // names none.
      await visitor.page.getByRole('textbox').fill('12345');
      await visitor.press('Search');
    },
  },
};

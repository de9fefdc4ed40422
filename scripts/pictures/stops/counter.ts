/*
 * Shows the shop's counter, where some goods are limited in number and others are weighed. Limits
 * and the built-in scale are set up in the office's tables before work begins. The weight itself
 * is laid on in the page, through the pictures handle, after a bill has been opened. The stops for
 * limits come first and partly build on each other.
 */
import { plugIn } from '../../../backoffice/demo/cardTerminal';
import { productNamed } from '../../../backoffice/demo/catalog';
import { SHOP_COUNTER } from '../../../backoffice/demo/places';
import type { Area } from '../stops';
import type { Visitor } from '../visitor';

const BUILT_IN_SCALE = 56;

const BRIE = ['Cheese and cold cuts', 'Brie'];

/**
 * The weight is on the scale before the buttons are pressed, so the product finds it there. The
 * grams are handed over as an argument, because the function runs in the page and can't see this
 * one's variables.
 */
const openBillAtScale = async (visitor: Visitor, grams: number, ...buttons: string[]): Promise<void> => {
  await visitor.openBill();
  await visitor.page.evaluate((grams) => globalThis.pictures.weigh(grams), grams);
  await visitor.press(...buttons);
};

const openLimits = (visitor: Visitor, ...buttons: string[]): Promise<void> =>
  visitor.open('Actions', 'Quantity limits').then(() => visitor.press(...buttons));

/** The shop next door, where goods are weighed and run out. */
export const counter: Area = {
  async begin(visitor) {
    const { office } = visitor.till;
    plugIn(office, SHOP_COUNTER, BUILT_IN_SCALE, {});
    // One loaf is left, so the second one ordered for limitReached is one too many; the twelve
    // buns just fill the list.
    for (const [name, availableQuantity] of [['Sourdough loaf', 1] as const, ['Cardamom bun', 12] as const]) {
      const { productId } = productNamed(name);
      office.tables.put('quantityLimits', productId, { productId, availableQuantity });
    }
    // A new bill after each would be in the way of whoever only looks around.
    visitor.set('openNewInvoice', { intValue: 0, cashpointId: SHOP_COUNTER });
    await visitor.beginWork(SHOP_COUNTER);
  },
  stops: {
    limits: (visitor) => openLimits(visitor),
    limit: (visitor) => visitor.button('Change limit').first().click(),
    removeLimit: (visitor) => visitor.choose('Remove limit'),
    limitsOfAll: async (visitor) => {
      await openLimits(visitor);
      await visitor.page.getByRole('tab', { name: 'All products' }).click();
    },
    // Picks two products among all of them, so the tab that the stop before has opened must still
    // be there.
    limitsOfSome: async (visitor) => {
      for (const name of ['Affogato', 'Aioli']) await visitor.text(name).click();
    },
    limitReached: async (visitor) => {
      await visitor.openBill('Espresso', 'Sourdough loaf', 'Sourdough loaf');
      await visitor.text('Not enough left').waitFor();
    },
    scale: (visitor) => openBillAtScale(visitor, 412),
    scaleActions: (visitor) => visitor.press('Scale'),
    // Leaves the tare typed in but not confirmed, with 412 grams on the scale.
    tareTooHeavy: async (visitor) => {
      await openBillAtScale(visitor, 412, 'Scale');
      await visitor.text('Enter tare').click();
      await visitor.dialog.getByRole('textbox').fill('7');
    },
    // With nothing on the scale yet the till is still waiting for a weight when this ends;
    // nothingOnScale starts the same way but waits until it gives up.
    weighing: (visitor) => openBillAtScale(visitor, 0, ...BRIE),
    weighed: (visitor) => openBillAtScale(visitor, 412, ...BRIE),
    // The 412 grams of the stop before stand on the bill as 0.412, so the row's name begins with
    // 0.4.
    weighAgain: (visitor) => visitor.button(/^0\.4.*Brie/).click(),
    onlyTareOnScale: (visitor) => openBillAtScale(visitor, 10, ...BRIE),
    nothingOnScale: async (visitor) => {
      await openBillAtScale(visitor, 0, ...BRIE);
      await visitor.text('The scale gave no weight. Try again.').waitFor();
    },
  },
};

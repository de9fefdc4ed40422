/*
 * Shows a bill from its first empty state through its rows, functions, gift cards and splitting.
 * Stops that go through openRow, openShared, openBill or openFunction set up what they need
 * themselves, while the short ones in between press something in the dialog or on the bill that
 * the stop before has left open. Those pairs have to stay together and in this order.
 */
import type { Area } from '../stops';
import type { Visitor } from '../visitor';

/**
 * The row is found by the "1x" that its name begins with, which tells it from the product button
 * "House lager 0.5 l". Without a button the row is just left open, which is where rowStock goes
 * on.
 */
const openRow = async (visitor: Visitor, button?: string): Promise<void> => {
  await visitor.openBill('Espresso', 'House lager 0.5 l');
  await visitor.press(/^1x House lager/);
  if (button) await visitor.press(button);
};

/** Two guests are at the table. */
const openShared = (visitor: Visitor, ...buttons: string[]): Promise<void> =>
  visitor.openBill('Espresso', 'New guest', 'Cola', 'Menu', ...buttons);

/**
 * Opens the gift cards anew, so a search doesn't depend on how the last one ended. The number
 * decides what is shown: the stops take TT1001 for a card that is found, TT1003 for an expired one
 * and TT9999 for an unknown one.
 */
const findGiftCard = async (visitor: Visitor, action: string, number: string): Promise<void> => {
  await visitor.openFunction('Gift card');
  await visitor.choose(action);
  await visitor.at('giftCardNumber').fill(number);
  await visitor.choose('Search');
};

export const bill: Area = {
  begin: (visitor) => visitor.beginWork(),
  stops: {
    empty: async (visitor) => {
      await visitor.goHome();
      await visitor.press('New invoice', '5');
    },
    // Goes on with the bill that the stop before has opened. The sirloin is ordered together with
    // its options, which a plain press would leave open as a question, as in the stop for options.
    rows: async (visitor) => {
      await visitor.press('Espresso', 'Espresso', 'House lager 0.5 l');
      await visitor.order('Grilled sirloin 200 g', 'Medium', 'Sweet potato fries on the side');
    },
    guests: (visitor) => visitor.press('New guest'),
    changeGuest: (visitor) => visitor.at(/^customerHeader-1-edit/).click(),
    menu: async (visitor) => {
      await visitor.openBill('Espresso', 'Cola');
      await visitor.press('Menu');
    },
    search: async (visitor) => {
      await visitor.openBill();
      await visitor.press('Search products');
    },
    // Types into the search that the stop before has opened.
    found: (visitor) => visitor.dialog.getByRole('textbox').fill('rosé'),
    options: async (visitor) => {
      await visitor.openBill();
      await visitor.press('Grilled sirloin 200 g');
    },
    row: (visitor) => openRow(visitor),
    rowStock: (visitor) => visitor.press('Show stock'),
    rowSplit: (visitor) => openRow(visitor, 'Split row'),
    rowDiscount: (visitor) => openRow(visitor, 'Apply discount'),
    rowPrice: (visitor) => openRow(visitor, 'New unit price'),
    rowDelete: (visitor) => openRow(visitor, 'Delete row'),
    rowWish: (visitor) => openRow(visitor, 'Add special request'),
    features: (visitor) => visitor.openFunction('Inv. Feature'),
    discounts: (visitor) => visitor.openFunction('Discounts'),
    discountShare: (visitor) => visitor.press('Manager, up to 50 %'),
    // Opens the discounts again, because the stop before has gone on into one of them.
    discountAmount: async (visitor) => {
      await visitor.openFunction('Discounts');
      await visitor.press('Amount off the bill');
    },
    discountCodes: (visitor) => visitor.openFunction('Discount codes'),
    split: (visitor) => visitor.openFunction('Split invoice', 'Espresso', 'Cola'),
    courses: (visitor) => visitor.openFunction('Call course'),
    giftCard: (visitor) => visitor.openFunction('Gift card'),
    // Needs the exact name: as part of a name, "Gift card" would also fit "Numbered gift card" and
    // "Send gift card", and a click that fits several buttons fails.
    giftCardOfPaper: (visitor) => visitor.dialog.getByRole('button', { name: 'Gift card', exact: true }).click(),
    giftCardWithNumber: async (visitor) => {
      await visitor.openFunction('Gift card');
      await visitor.choose('Numbered gift card');
    },
    giftCardFound: (visitor) => findGiftCard(visitor, 'Numbered gift card', 'TT1001'),
    giftCardExpired: (visitor) => findGiftCard(visitor, 'Numbered gift card', 'TT1003'),
    giftCardUnknown: (visitor) => findGiftCard(visitor, 'Numbered gift card', 'TT9999'),
    giftCardToSend: (visitor) => findGiftCard(visitor, 'Send gift card', 'TT1001'),
    giftCardByMail: (visitor) => visitor.dialog.getByRole('button', { name: 'Send gift card' }).click(),
    giftCardForOther: (visitor) => visitor.dialog.getByRole('switch').click(),
    partnerApp: (visitor) => visitor.openFunction('Add Forus partner'),
    partnerDiscount: (visitor) => visitor.choose('Signe, boat 14'),
    table: (visitor) => visitor.openFunction('Edit Table'),
    void: (visitor) => visitor.openFunction('Void invoice'),
    superuser: (visitor) => visitor.openFunction('Superuser'),
    priceLists: (visitor) => visitor.openFunction('Price lists'),
    tempBill: (visitor) => openShared(visitor, 'Temp. invoice'),
    sent: async (visitor) => {
      await visitor.openBill();
      await visitor.press('Send');
    },
    splitChoice: (visitor) => openShared(visitor, 'Split invoice'),
    // Goes on from the choice that the stop before has opened. Guest 2 is the one whom openShared
    // adds between the Espresso and the Cola.
    splitByGuest: async (visitor) => {
      await visitor.press('By guest');
      await visitor.at('splitGuest-2').click();
    },
    // Needs the guest chosen in the stop before, as Split works on that choice.
    nextInvoice: async (visitor) => {
      await visitor.press('Split', 'Back');
      await visitor.text('Choose the next invoice').waitFor();
    },
    tableOfNext: async (visitor) => {
      await visitor.openBill();
      await visitor.press('New invoice');
    },
  },
};

/*
 * Visits the ways to pay, first on one bill of two drinks and then by naming a way alone. Several
 * stops continue from the last: reverse needs the part payment, and card has to finish the bill
 * that change and changeByMail leave in a dialog.
 */
import type { Area } from '../stops';
import type { Visitor } from '../visitor';

/**
 * The keys come before Confirm: "1" pays only a part, while "50 €" leads to change.
 */
const payCash = async (visitor: Visitor, ...keys: string[]): Promise<void> => {
  await visitor.openPayment('Cash', 'Espresso', 'Cola');
  await visitor.press(...keys, 'Confirm');
};

export const payment: Area = {
  begin: (visitor) => visitor.beginWork(),
  stops: {
    // With no way named, the choice of ways is left standing for the next stop.
    ways: (visitor) => visitor.openPayment(undefined, 'Espresso', 'Cola'),
    cash: (visitor) => visitor.press('Cash'),
    equalParts: (visitor) => visitor.press('Pay in equal parts'),
    partPaid: (visitor) => payCash(visitor, '1'),
    reverse: (visitor) => visitor.press('Reverse payment'),
    change: async (visitor) => {
      await payCash(visitor, '50 €');
      await visitor.dialog.waitFor();
    },
    changeByMail: (visitor) => visitor.page.getByRole('checkbox', { name: 'Send by email' }).click(),
    card: async (visitor) => {
      // This second click takes back the one of changeByMail, so the bill is confirmed without an
      // email.
      await visitor.page.getByRole('checkbox', { name: 'Send by email' }).click();
      await visitor.dialog.getByRole('button', { name: 'Confirm' }).click();
      await visitor.openPayment('Card');
    },
    cardAsked: (visitor) => visitor.press('Start payment'),
    bankTransfer: (visitor) => visitor.openPayment('Bank transfer'),
    room: (visitor) => visitor.openPayment('Room charge'),
    roomGuests: async (visitor) => {
      await visitor.at('roomNumber').fill('101');
      await visitor.at('roomNumber').press('Enter');
      // The guest's name shows that the search for the room has been answered.
      await visitor.text('Otto Holm').waitFor();
    },
    clientCard: (visitor) => visitor.openPayment('Client card'),
    clientAccount: (visitor) => visitor.openPayment('Client account'),
    bonusMoney: (visitor) => visitor.openPayment('Bonus money'),
    phone: (visitor) => visitor.openPayment('Phone'),
  },
};

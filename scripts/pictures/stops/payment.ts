import type { Area } from '../stops';

export const payment: Area = {
  begin: (visitor) => visitor.beginWork(),
  stops: {
    ways: (visitor) => visitor.openPayment(undefined, 'Espresso', 'Cola'),
    cash: (visitor) => visitor.press('Cash'),
    equalParts: (visitor) => visitor.press('Pay in equal parts'),
    card: (visitor) => visitor.openPayment('Card'),
    bankTransfer: (visitor) => visitor.openPayment('Bank transfer'),
    room: (visitor) => visitor.openPayment('Room charge'),
    clientCard: (visitor) => visitor.openPayment('Client card'),
    clientAccount: (visitor) => visitor.openPayment('Client account'),
    bonusMoney: (visitor) => visitor.openPayment('Bonus money'),
    phone: (visitor) => visitor.openPayment('Phone'),
    change: async (visitor) => {
      await visitor.openPayment('Cash');
      await visitor.press('50 €', 'Confirm');
      await visitor.dialog.waitFor();
    },
  },
};

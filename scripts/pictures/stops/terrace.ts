/*
 * Opens bills in a place that asks questions before a bill begins, and pictures both the questions
 * and what the bill's menu offers. Every stop goes back home and starts a new bill, so none of
 * them depends on another.
 */
import { TERRACE } from '../../../backoffice/demo/places';
import type { Area } from '../stops';
import type { Visitor } from '../visitor';

const openQuestions = async (visitor: Visitor): Promise<void> => {
  await visitor.goHome();
  await visitor.press('New invoice', /^21/);
  // Nothing is answered until the dialog is really there.
  await visitor.dialog.getByText('Lunch').waitFor();
};

/** A bill whose questions are answered. */
const openBill = async (visitor: Visitor, ...buttons: string[]): Promise<void> => {
  await openQuestions(visitor);
  await visitor.answer('2', 'Lunch');
  // The further buttons are pressed on the finished bill, which has two guests with a drink each.
  await visitor.press('Espresso', 'New guest', 'Cola', ...buttons);
};

/** Where the shop asks about each bill, and its guests pay for being served. */
export const terrace: Area = {
  begin: (visitor) => visitor.beginWork(TERRACE),
  stops: {
    questions: openQuestions,
    numberOfGuests: async (visitor) => {
      await openQuestions(visitor);
      await visitor.choose('Other number');
    },
    feature: async (visitor) => {
      await openQuestions(visitor);
      // The exact name keeps "2" from also fitting a button such as "12".
      await visitor.dialog.getByRole('button', { name: '2', exact: true }).click();
      await visitor.choose('Lunch', 'Next');
    },
    bill: (visitor) => openBill(visitor),
    editStatistics: (visitor) => openBill(visitor, 'Menu', 'Edit statistics'),
    serviceCharge: (visitor) => openBill(visitor, 'Menu', 'Alter service charge'),
    qrCode: (visitor) => openBill(visitor, 'Menu', 'Invoice QR'),
  },
};

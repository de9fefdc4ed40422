/*
 * Gives money back in two ways: from a bill that is still open, and from one already closed. For
 * the first, each stop pays a part and asks to delete that payment; for the second, begin has a
 * bill paid by card, which is then looked up by its number. How the terminal behaves is set by a
 * course handed to it beforehand.
 */
import type { Course } from '../../../backoffice/cardGuest';
import type { Area } from '../stops';
import type { Visitor } from '../visitor';

/**
 * Ten minutes outlast every wait, so the till is still asking the terminal when the pictures are
 * taken.
 */
const SLOW: Course = { takes: 600_000 };

/** A bill with the first of its payments on it. */
const payInPart = async (visitor: Visitor, way: string): Promise<void> => {
  await visitor.openPayment(way, 'Espresso', 'Cola');
  await visitor.press('1', way === 'Cash' ? 'Confirm' : 'Start payment');
  // The delete button belongs to a payment on the bill, so its coming shows that the payment went
  // through.
  await visitor.at(/^deletePayment/).waitFor();
};

const reverse = async (visitor: Visitor, course: Course): Promise<void> => {
  // The course has to lie ready before Confirm sets the reversal off.
  visitor.till.terminal.courses.push(course);
  await visitor.dialog.getByRole('button', { name: 'Confirm' }).click();
};

const reverseInPart = async (visitor: Visitor, way: string, course?: Course): Promise<void> => {
  await payInPart(visitor, way);
  await visitor.at(/^deletePayment/).click();
  // Without a course it stops at the question, unanswered.
  if (course) await reverse(visitor, course);
};

/** The payments of the bill that the stops begin with. */
const findPayments = async (visitor: Visitor, invoiceNo = '1000001'): Promise<void> => {
  await visitor.open('Actions', 'Card terminal');
  await visitor.press('Reverse card payment');
  await visitor.at('invoiceNumber').fill(invoiceNo);
  await visitor.at('searchBtn').click();
};

/** Money on its way back to guests. */
export const reversals: Area = {
  async begin(visitor) {
    await visitor.beginWork();
    await visitor.openPayment('Card', 'Espresso', 'Cola');
    await visitor.press('Start payment');
    await visitor.dialog.getByRole('button', { name: 'Confirm' }).click();
  },
  stops: {
    cash: (visitor) => reverseInPart(visitor, 'Cash'),
    card: (visitor) => reverseInPart(visitor, 'Card'),
    cardDeclined: (visitor) => reverseInPart(visitor, 'Card', { declines: true }),
    cardAsked: (visitor) => reverseInPart(visitor, 'Card', SLOW),
    closedBill: (visitor) => findPayments(visitor),
    closedBillAsked: async (visitor) => {
      // Needs the payments found by closedBill, and picks the one whose line has a digit after
      // "Card".
      await visitor.dialog.getByText(/^Card \d/).click();
      await reverse(visitor, SLOW);
    },
    noSuchBill: (visitor) => findPayments(visitor, '1000999'),
  },
};

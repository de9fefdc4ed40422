/*
 * Leads to the end of a shift with one bill paid in cash and another still open. The stops form a
 * single chain, from the refusal through the open bills and a wrong count to the summary.
 */
import type { Area } from '../stops';
import type { Visitor } from '../visitor';

const endWith = async (visitor: Visitor, cash: string): Promise<void> => {
  // Filling replaces what stood there, so the right count can follow the wrong one.
  await visitor.at('passwordInput').fill(cash);
  await visitor.press('End shift');
};

/** The last things of a day, in a shop that counts to the cent. */
export const shiftEnd: Area = {
  async begin(visitor) {
    visitor.set('requireExactPosShiftEndCash', { booleanValue: true });
    await visitor.beginWork();
    await visitor.openPayment('Cash', 'Espresso');
    await visitor.press('Confirm');
    await visitor.dialog.getByRole('button', { name: 'Confirm' }).click();
    await visitor.openBill('Cola');
  },
  stops: {
    refused: async (visitor) => {
      await visitor.open('Actions', 'Shift');
      // Force skips Playwright's check that the button is enabled, which would otherwise wait
      // until it gave up.
      await visitor.button('End my shift').click({ force: true });
    },
    openBills: (visitor) => visitor.press('End POS shift'),
    count: (visitor) => visitor.press('Continue'),
    wrongCount: (visitor) => endWith(visitor, '90'),
    summary: async (visitor) => {
      await endWith(visitor, '102.80');
      await visitor.at('shiftSummary').waitFor();
    },
  },
};

/*
 * Goes through the setup of a till step by step: the administrator's name and password, the choice
 * of a till and taking one over. Unlike other areas it never begins work, and each stop needs the
 * screen on which the one before has ended.
 */
import { bindTill } from '../../../backoffice/boundTill';
import { administrator } from '../../../backoffice/demo/demo';
import type { Area } from '../stops';

/** How an administrator sets up a till. */
export const binding: Area = {
  async begin({ till, page }) {
    bindTill(till.office, 2);
    await page.getByRole('tab', { name: 'Administrator' }).click();
  },
  stops: {
    // Fills in both fields but doesn't send them, so the picture shows the form; the next stop
    // presses Continue.
    administrator: async ({ page }) => {
      await page.getByLabel('Username').fill(administrator.clientId);
      await page.getByLabel('Password').fill(administrator.clientSecret);
    },
    choosePos: (visitor) => visitor.press('Continue'),
    allPoses: (visitor) => visitor.press(/^All/),
    takeOver: async (visitor) => {
      await visitor.text(/Terrace/).click();
      await visitor.press('Confirm');
    },
  },
};

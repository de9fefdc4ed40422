/*
 * Brings up what the till shows unasked: a survey, the warning before log-off and the news of an
 * update. The conditions for this are laid into the office's tables or triggered through the
 * page's own helpers, so nothing has to be waited for in real time. The update track and the
 * log-off setting are in place before work begins.
 */
import { people } from '../../../backoffice/demo/staff';
import { entryKey, POS } from '../../../backoffice/routes/configuration';
import type { Area } from '../stops';

/**
 * Both the setting and the time skipped use this one value, so they can't drift apart: 300 seconds
 * become 300,000 milliseconds.
 */
const LEFT_ALONE = 300;

/** What the till asks or says by itself while somebody works. */
export const prompts: Area = {
  async begin(visitor) {
    const { tables } = visitor.till.office;
    const updateTrack = { trackName: 'Stable', trackUrl: 'https://updates.example/stable' };
    tables.edit('fixedAnswers', 'UpdateTrack', { data: { updateTrack } });
    const autoLogOff = { section: POS, keyword: 'autoLogOff', intValue: 1, floatValue: LEFT_ALONE };
    tables.put('configuration', entryKey(autoLogOff), autoLogOff);
    await visitor.beginWork();
  },
  stops: {
    survey: async (visitor) => {
      const { id: vxUserId = 0 } = people.find(({ name }) => name.startsWith('Marta')) ?? {};
      // The survey is stored for Marta before the till starts again, which then opens the dialog;
      // if nobody's name began so, it would go to user 0.
      visitor.till.office.tables.put('surveys', 1, { responseId: 1, vxUserId });
      await visitor.startAgain();
      await visitor.dialog.waitFor();
    },
    surveyRated: async (visitor) => {
      await visitor.at('rating-4').click();
      await visitor.dialog.getByRole('textbox').fill('Espresso');
    },
    surveyBanner: (visitor) => visitor.press('Close'),
    surveyPutOff: (visitor) => visitor.press('Later'),
    inactivity: async (visitor) => {
      const { page } = visitor;
      // The time is skipped only once the till is ready for work.
      await visitor.button('New invoice').waitFor();
      await page.evaluate((seconds) => globalThis.till.skipWaiting(seconds * 1000), LEFT_ALONE);
      await page.getByRole('alert').waitFor();
      // With the clock stopped the warning doesn't run out while the sizes are pictured.
      await page.evaluate(() => globalThis.pictures.stopClock());
    },
    update: async (visitor) => {
      await visitor.startAgain();
      await visitor.button('New invoice').waitFor();
      await visitor.page.evaluate(() => globalThis.pictures.findUpdate('9.9.9'));
    },
    updateDownloading: (visitor) => visitor.press('Update and restart'),
    updateFailed: async (visitor) => {
      await visitor.startAgain();
      await visitor.button('New invoice').waitFor();
      // The error is told directly, so no download has to fail for it.
      await visitor.page.evaluate(() => globalThis.pictures.tell('labels.appUpdate.updateError', 'error'));
    },
  },
};

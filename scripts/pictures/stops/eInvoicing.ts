/*
 * Walks a till through a Saudi shop's Zatca onboarding and the signing of its bills, by feeding
 * the office prepared answers and disturbances. The stops lean on each other: settings confirms
 * the dialog that the first cash payment leaves, onboarded fills the form again that was just
 * refused, and signed presses on from the failure. The offline stop has to be last, as it cuts
 * every request and nothing here undoes that.
 */
import { PORTAL_CODE } from '../../../backoffice/routes/zatca';
import type { Area } from '../stops';
import type { Visitor } from '../visitor';

const SIGNING = 'POST Zatca/SubmitInvoice';

const openSettings = async (visitor: Visitor): Promise<void> => {
  await visitor.open('Actions', 'Settings');
  await visitor.page.getByRole('tab', { name: 'Integrations', exact: true }).click();
};

/**
 * Both fields are filled anew, so the same steps serve the refused code and, on the form still
 * open after it, the accepted one.
 */
const onboard = async (visitor: Visitor, code: string): Promise<void> => {
  await visitor.at('zatca-model').fill('T2');
  await visitor.at('zatca-otp').fill(code);
  await visitor.choose('Confirm');
};

const payCash = async (visitor: Visitor): Promise<void> => {
  await visitor.openPayment('Cash', 'Espresso');
  await visitor.press('Confirm');
  await visitor.dialog.waitFor();
};

/** Saudi shops have each bill signed by the tax office before it ends. */
export const eInvoicing: Area = {
  async begin(visitor) {
    const { tables } = visitor.till.office;
    const status = tables.get('fixedAnswers', 'Zatca/Status')?.data as object;
    // The old status is spread in first, so only moduleActive changes, and this before work
    // begins.
    tables.edit('fixedAnswers', 'Zatca/Status', { data: { ...status, moduleActive: true } });
    await visitor.beginWork();
  },
  stops: {
    notOnboarded: payCash,
    settings: async (visitor) => {
      await visitor.choose('Confirm');
      await openSettings(visitor);
    },
    onboarding: (visitor) => visitor.at('onboardZatca').click(),
    onboardingRefused: async (visitor) => {
      await onboard(visitor, '000000');
      await visitor.text(/one-time code is wrong/).waitFor();
    },
    onboarded: async (visitor) => {
      await onboard(visitor, PORTAL_CODE);
      await visitor.dialog.waitFor({ state: 'hidden' });
    },
    signing: async (visitor) => {
      // A minute is longer than the 20 seconds a wait may take, so the notice can be found and
      // pictured before the answer comes.
      visitor.till.office.disturbances.add(SIGNING, { kind: 'slow', milliseconds: 60_000 }, 1);
      await payCash(visitor);
      await visitor.text('Signing the invoice').waitFor();
    },
    signingFailed: async (visitor) => {
      await visitor.startAgain();
      visitor.till.office.disturbances.add(SIGNING, { kind: 'refuse', status: 503 }, 1);
      await payCash(visitor);
      await visitor.button('Try again').waitFor();
    },
    signed: (visitor) => visitor.choose('Try again', 'Back'),
    offline: async (visitor) => {
      const { office } = visitor.till;
      // The payment is opened while the office still answers; Confirm is pressed only once the
      // till itself knows that it is offline.
      await visitor.openPayment('Cash', 'Espresso');
      office.disturbances.add(/^/, { kind: 'cutBefore' });
      office.hub.turn(false);
      await visitor.until(() => !globalThis.till.state().offline.online);
      await visitor.press('Confirm');
      await visitor.dialog.waitFor();
    },
  },
};

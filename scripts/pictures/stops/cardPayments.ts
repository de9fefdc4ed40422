/*
 * Takes card payments on a handheld through their outcomes: waiting, refused, unknown, and a
 * device that can't read cards. The devices and settings are put into the office's tables before
 * work begins. After that most stops lay down in the page, through the handheld's handle, how the
 * next payment shall go, and then start one with pay. Some stops answer or finish the payment that
 * the stop before has left hanging.
 */
import { plugIn } from '../../../backoffice/demo/cardTerminal';
import { connectTerminalCloud } from '../../../backoffice/demo/otherTerminals';
import { entryKey, POS } from '../../../backoffice/routes/configuration';
import type { Area } from '../stops';
import type { Visitor } from '../visitor';

const CARD_TERMINAL = 27;
const BUILT_IN = 65;
const TAP_TO_PAY = 82;
const CARD_READER = 83;

/** The till has this terminal instead of that one. */
function replaceTerminal({ till: { office } }: Visitor, before: number, now: number): void {
  // Removes just the terminals of till 1 that have the old device number. Tap to pay therefore
  // stays plugged in when the built-in terminal makes way for the card reader.
  for (const { rowId, cashpointId, deviceId } of office.tables.all('devices')) {
    if (cashpointId === 1 && deviceId === before) office.tables.remove('devices', rowId);
  }
  plugIn(office, 1, now, { port: 'SDK', ip: 'handheld-1' });
}

/**
 * Ends with the question for a tip on the screen; the payment itself goes on when pay answers it.
 */
const askForTip = async (visitor: Visitor, way = 'Card'): Promise<void> => {
  await visitor.openPayment(way, 'Espresso');
  await visitor.press('Start payment');
};

/** How it goes is laid down last: whoever leaves the question for a tip on the way here charges a card as well. */
const pay = async (visitor: Visitor, layDown = (): void => {}, way?: string): Promise<void> => {
  await askForTip(visitor, way);
  // The function is sent to the page as text and runs there, so it can use the page's globals but
  // no variable of this module.
  await visitor.page.evaluate(layDown);
  await visitor.at('startWithTip').click();
};

/** Cards on the device that the till runs on, as a payment goes on and ends. */
export const cardPayments: Area = {
  isHandheld: true,
  async begin(visitor) {
    const { office } = visitor.till;
    connectTerminalCloud(office);
    replaceTerminal(visitor, CARD_TERMINAL, BUILT_IN);
    plugIn(office, 1, TAP_TO_PAY, { port: 'SDK', ip: 'handheld-1' });
    // The tip setting brings up the question that askForTip ends on and pay answers, so the stops
    // can't do without it.
    const tip = { section: POS, keyword: 'enableEmvTip', booleanValue: true };
    const guestsReceipt = { section: POS, keyword: 'EMV_PRINTCLIENTRECEIPT', intValue: 1 };
    for (const entry of [tip, guestsReceipt]) office.tables.put('configuration', entryKey(entry), entry);
    await visitor.beginWork();
  },
  stops: {
    tip: (visitor) => askForTip(visitor),
    otherTip: async (visitor) => {
      await askForTip(visitor);
      await visitor.at('tip-other').click();
    },
    // Lays down the end as well, but holds it back: the payment is to be declined, yet the guests
    // are kept, so the till goes on waiting. The next stop lets them go and gets the refusal.
    waiting: async (visitor) => {
      await pay(visitor, () => {
        globalThis.pictures.handheld.endNext('declined');
        globalThis.pictures.handheld.keepGuests();
      });
      await visitor.at('terminalTotal').waitFor();
    },
    refused: async (visitor) => {
      await visitor.page.evaluate(() => globalThis.pictures.handheld.letGuestsGo());
      await visitor.at('cardPaymentError').waitFor();
    },
    unknown: async (visitor) => {
      await pay(visitor, () => globalThis.pictures.handheld.endNext('lost'));
      await visitor.at('moneyQuestion').waitFor();
    },
    // The No answers the question about the money that the stop before has left open. Then a
    // payment with nothing laid down for it runs to its end.
    guestsReceipt: async (visitor) => {
      await visitor.press('No');
      await pay(visitor);
      await visitor.at('customerReceiptQuestion').waitFor();
    },
    noNfc: async (visitor) => {
      await visitor.startAgain();
      await pay(visitor, () => globalThis.pictures.handheld.failNext('AdyenSdkNfcNotAvailable'), 'Tap to pay');
      await visitor.at('cardPaymentError').waitFor();
    },
    noCardReader: async (visitor) => {
      await visitor.goHome();
      replaceTerminal(visitor, BUILT_IN, CARD_READER);
      // The terminal was changed in the office's tables, so the till has to load its data again
      // before it can pay with the new one.
      await visitor.page.evaluate(() => globalThis.till.loadData());
      await visitor.press('OK');
      await pay(visitor, () => globalThis.pictures.handheld.failNext('AdyenSdkCardReaderNotConnected'));
      await visitor.at('cardPaymentError').waitFor();
    },
    // Nothing here lets the guests go again, so the payment still hangs when the walk ends.
    tapToPay: async (visitor) => {
      await pay(visitor, () => globalThis.pictures.handheld.keepGuests(), 'Tap to pay');
      await visitor.at('terminalStatus').waitFor();
    },
  },
};

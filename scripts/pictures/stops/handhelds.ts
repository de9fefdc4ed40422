/*
 * Sets up a till that runs on a handheld and visits the screens for its built-in terminals, tap to
 * pay, messages and updates. Before work begins the devices of cashpoint 1 are swapped for three
 * models plugged in as "SDK"; the walker tells the page that it is an Android device because of
 * isHandheld. Many stops are built by device and addTapToPay, which return a stop for later
 * instead of doing anything at once.
 */
import { plugIn } from '../../../backoffice/demo/cardTerminal';
import { connectTerminalCloud } from '../../../backoffice/demo/otherTerminals';
import type { Area, Stop } from '../stops';
import type { Visitor } from '../visitor';
import { addDevice, openTab } from './settings';

const ASHBURN = 55;
const VOICECOM = 65;
const TOPWISE = 67;
const CARD_READER = 83;

/**
 * For example, device(/^Topwise terminal/) gives a stop that opens the Devices tab and presses the
 * button whose name begins so.
 */
const device =
  (name: RegExp, ...buttons: string[]): Stop =>
  (visitor) =>
    openTab(visitor, 'Devices', name, ...buttons);

const addTapToPay =
  (...buttons: (string | RegExp)[]): Stop =>
  async (visitor) => {
    // addDevice only returns a stop, hence the second call. With "Diagnostics" and "Run" the way
    // is: Add device, Card terminal, Next, Adyen tap to pay, Next, Diagnostics, Run. Without
    // buttons it ends after the second Next.
    await addDevice('Card terminal', 'Adyen tap to pay')(visitor);
    await visitor.press(...buttons);
  };

/** A finger on the till's own bar that goes down off it. */
async function pullBar({ page }: Visitor): Promise<void> {
  await page.mouse.move(300, 10);
  await page.mouse.down();
  // Five steps from 10 to 300 give a move every 58 pixels, so the page sees a drag and not one
  // jump.
  await page.mouse.move(300, 300, { steps: 5 });
  await page.mouse.up();
}

/**
 * What only a handheld has: a bar of its own, terminals that the till runs on, cards that are held to the device. Between the
 * sizes of a picture its screens begin anew, and so does each stop.
 */
export const handhelds: Area = {
  isHandheld: true,
  async begin(visitor) {
    const { office } = visitor.till;
    const path = 'Ziina/Status';
    office.tables.put('fixedAnswers', path, { path, data: { ziinaIntegrated: true, ziinaStatus: 'active' } });
    connectTerminalCloud(office);
    // The old devices go before the new ones are plugged in; the other way round, new rows of this
    // cashpoint would be removed with them.
    for (const { rowId, cashpointId } of office.tables.all('devices')) {
      if (cashpointId === 1) office.tables.remove('devices', rowId);
    }
    for (const model of [ASHBURN, VOICECOM, TOPWISE]) plugIn(office, 1, model, { port: 'SDK' });
    await visitor.beginWork();
  },
  stops: {
    newVersion: async (visitor) => {
      await visitor.page.evaluate(() => globalThis.pictures.handheld.renewApp());
      await visitor.press('Log out');
      await visitor.text('Update available').waitFor();
    },
    messages: async (visitor) => {
      await visitor.startAgain();
      await visitor.page.evaluate(() => {
        for (const dish of ['Margherita', 'Espresso']) globalThis.pictures.handheld.push(dish, `1x ${dish}`);
      });
      await pullBar(visitor);
      await visitor.at('statusBarDrawer').waitFor();
    },
    devices: async (visitor) => {
      await visitor.startAgain();
      await openTab(visitor, 'Devices');
    },
    ashburnTerminal: device(/^Ashburn terminal/),
    // Presses on from the terminal opened by the stop before, so the two must stay together.
    editAshburnTerminal: (visitor) => visitor.press('Edit'),
    topwiseTerminal: device(/^Topwise terminal/),
    editTopwiseTerminal: (visitor) => visitor.press('Edit'),
    builtInIngenico: device(/^Ingenico DX8000/),
    paymentDevices: addDevice('Card terminal'),
    tapToPay: addTapToPay(),
    kioskMode: addTapToPay(/^Kiosk mode/),
    kioskEligibility: addTapToPay(/^Kiosk mode/, 'Kiosk mode on this device'),
    diagnostics: addTapToPay('Diagnostics'),
    diagnosed: async (visitor) => {
      await addTapToPay('Diagnostics', 'Run')(visitor);
      await visitor.text('Terminal status').waitFor();
    },
    ziina: addDevice('Card terminal', 'Ziina tap to pay'),
    addCardReader: addDevice('Card terminal', 'Adyen NYC1 card reader'),
    cardReaderUpdate: async (visitor) => {
      await visitor.goHome();
      // The reader is plugged in while the till is already running, so the till has to load its
      // data again to learn of it.
      plugIn(visitor.till.office, 1, CARD_READER, { port: 'SDK', ip: 'handheld-1' });
      await visitor.page.evaluate(() => globalThis.till.loadData());
      await visitor.text('Card reader update required').waitFor();
    },
    cardReader: async (visitor) => {
      // Answers the notice that cardReaderUpdate leaves standing.
      await visitor.press('OK');
      await openTab(visitor, 'Devices', /^Adyen NYC1/);
    },
  },
};

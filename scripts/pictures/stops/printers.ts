/*
 * Shows how printers are set up, searched for and replaced by others. The search in the network
 * never leaves the browser: its request is caught by a route, which is first left hanging, then
 * answered with three printers, then with none. These stops therefore share the one open dialog
 * and the route set by the one before.
 */
import { entryKey, POS } from '../../../backoffice/routes/configuration';
import { restFinger } from '../../../tests/pressTwice';
import type { Area } from '../stops';
import { openTab } from './settings';

/**
 * The last one has no name, so the list is also pictured with an entry that has only its address.
 */
const found = [
  { ipAddress: '192.168.1.31', port: 9100, deviceName: 'Kitchen' },
  { ipAddress: '192.168.1.32', port: 9100, deviceName: 'Bar' },
  { ipAddress: '192.168.1.107', port: 9100 },
];

/** Where papers come out, and how that is changed. */
export const printers: Area = {
  begin: (visitor) => visitor.beginWork(),
  stops: {
    kitchenPrinter: (visitor) => openTab(visitor, 'Kitchen printers', 'Kitchen', 'Edit'),
    kitchenPrinterPos: (visitor) => visitor.press(/^Print at POS/),
    edit: (visitor) => openTab(visitor, 'Devices', /^Receipt printer/, 'Edit'),
    searching: async (visitor) => {
      // A handler that neither answers nor passes on the request keeps it pending, so the search
      // is still running when the pictures are taken.
      await visitor.page.route('**/printers', () => {});
      await visitor.choose('Search network');
    },
    found: async (visitor) => {
      // The hanging handler is taken off before the answering one is set; Stop then ends the
      // search that still waits.
      await visitor.page.unroute('**/printers');
      await visitor.page.route('**/printers', (route) => route.fulfill({ json: found }));
      await visitor.press('Stop');
      await restFinger();
      await visitor.press('Search again');
      await visitor.text('192.168.1.31:9100').waitFor();
    },
    noneFound: async (visitor) => {
      await visitor.page.unroute('**/printers');
      await visitor.page.route('**/printers', (route) => route.fulfill({ json: [] }));
      await visitor.press('Search again');
    },
    otherPos: (visitor) => visitor.choose('Other POS'),
    otherPosPrinter: async (visitor) => {
      // Uses the form opened by otherPos: the POS is picked first, then the list of printers is
      // opened.
      await visitor.at('posToPrintTo').click();
      await visitor.text(/^Terrace/).click();
      await visitor.at('printerTo').click();
    },
    redirected: async (visitor) => {
      const entry = { section: POS, keyword: 'showPrinterRedirectionNotification', booleanValue: true };
      // The key is derived from the entry itself. The till has to load its data again before it
      // can show the notice.
      visitor.till.office.tables.put('configuration', entryKey(entry), entry);
      await visitor.page.evaluate(() => globalThis.till.loadData());
      await visitor.startAgain();
      await visitor.text('Redirected kitchen printers').waitFor();
    },
  },
};

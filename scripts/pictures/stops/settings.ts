/*
 * Visits the tabs of the settings and the steps for adding a device, and lends openTab and
 * addDevice to the stops for printers and handhelds. Most stops come in through the menu, so they
 * don't depend on the one before; resetInvoices and receiptPrinter merely press on in the tab that
 * is already open.
 */
import type { Area, Stop } from '../stops';
import type { Visitor } from '../visitor';

/**
 * The buttons are pressed in the order given, each on the screen that the last one led to; with
 * none, the tab itself is left standing. The tab's name must fit exactly, as Playwright otherwise
 * takes any name that contains it.
 */
export const openTab = async (visitor: Visitor, tab: string, ...buttons: (string | RegExp)[]): Promise<void> => {
  await visitor.open('Actions', 'Settings');
  await visitor.page.getByRole('tab', { name: tab, exact: true }).click();
  await visitor.press(...buttons);
};

/** The steps of adding one, as far as there are any. */
export const addDevice =
  (kind: string, model?: string): Stop =>
  async (visitor) => {
    await openTab(visitor, 'Devices', 'Add device');
    await visitor.choose(kind);
    await visitor.press('Next');
    // Without a model it ends after the first Next. With "Printer" and "Receipt printer 2" it goes
    // on: Add device, Printer, Next, Receipt printer 2, Next.
    if (!model) return;
    await visitor.choose(model);
    await visitor.press('Next');
  };

export const settings: Area = {
  begin: (visitor) => visitor.beginWork(),
  stops: {
    data: (visitor) => openTab(visitor, 'Data'),
    resetInvoices: (visitor) => visitor.press('Reset invoices'),
    initialData: (visitor) => openTab(visitor, 'Data', 'Load initial data'),
    administrator: (visitor) => openTab(visitor, 'Data', 'Administrator'),
    app: (visitor) => openTab(visitor, 'App'),
    devices: (visitor) => openTab(visitor, 'Devices'),
    receiptPrinter: (visitor) => visitor.press(/^Receipt printer/),
    cashDrawer: (visitor) => openTab(visitor, 'Devices', /^Cash drawer/),
    barcodeScanner: (visitor) => openTab(visitor, 'Devices', /^Barcode scanner/),
    cardReader: (visitor) => openTab(visitor, 'Devices', /^Magnetic card reader/),
    orderPrinter: (visitor) => openTab(visitor, 'Devices', /^Order printer 1/),
    cardTerminal: (visitor) => openTab(visitor, 'Devices', /^Ingenico terminal/),
    addDevice: (visitor) => openTab(visitor, 'Devices', 'Add device'),
    addPrinter: addDevice('Printer'),
    addReceiptPrinter: addDevice('Printer', 'Receipt printer 2'),
    addOrderPrinter: addDevice('Printer', 'Order printer 3'),
    addCardReader: addDevice('Magnetic card reader', 'Magnetic card reader, other'),
    addAdyenTerminal: addDevice('Card terminal', 'Adyen terminal'),
    addPayntTerminal: addDevice('Card terminal', 'Paynt PAX terminal'),
    addScale: addDevice('Scale'),
    addIdCardReader: addDevice('ID card reader'),
    kitchenPrinters: (visitor) => openTab(visitor, 'Kitchen printers'),
    kitchenPrinter: (visitor) => openTab(visitor, 'Kitchen printers', 'Kitchen'),
  },
};

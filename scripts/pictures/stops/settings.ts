import type { Area } from '../stops';
import type { Visitor } from '../visitor';

const openTab = async (visitor: Visitor, tab: string, ...buttons: (string | RegExp)[]): Promise<void> => {
  await visitor.open('Actions', 'Settings');
  await visitor.page.getByRole('tab', { name: tab, exact: true }).click();
  await visitor.press(...buttons);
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
    kitchenPrinters: (visitor) => openTab(visitor, 'Kitchen printers'),
    kitchenPrinter: (visitor) => openTab(visitor, 'Kitchen printers', 'Kitchen'),
  },
};

import type { Area } from '../stops';

export const settings: Area = {
  begin: (visitor) => visitor.beginWork(),
  stops: {
    data: (visitor) => visitor.open('Actions', 'Settings'),
    app: (visitor) => visitor.page.getByRole('tab', { name: 'App' }).click(),
    devices: (visitor) => visitor.page.getByRole('tab', { name: 'Devices' }).click(),
    addDevice: (visitor) => visitor.press('Add device'),
    receiptPrinter: async (visitor) => {
      await visitor.open('Actions', 'Settings');
      await visitor.page.getByRole('tab', { name: 'Devices' }).click();
      await visitor.press(/^Receipt printer/);
    },
    kitchenPrinters: async (visitor) => {
      await visitor.open('Actions', 'Settings');
      await visitor.page.getByRole('tab', { name: 'Kitchen printers' }).click();
    },
  },
};

/*
 * Latvian texts for when access to the local network or Bluetooth is off.
 */
import type { FinishedTranslation } from '../key';

/**
 * Each message says what the till needs the access for: printers and terminals on the network,
 * printers and card readers over Bluetooth.
 */
export const permissions: FinishedTranslation['permissions'] = {
  openSettings: 'Atvērt iestatījumus',
  localNetwork: {
    title: 'Piekļuve lokālajam tīklam ir izslēgta',
    message: 'Kasei tā vajadzīga, lai sasniegtu printerus un termināļus. Atļaujiet to sistēmas iestatījumos.',
    openSettings: 'Atvērt iestatījumus',
  },
  bluetooth: {
    title: 'Piekļuve Bluetooth ir izslēgta',
    message: 'Kasei tā vajadzīga, lai sasniegtu printerus un karšu lasītājus. Atļaujiet to sistēmas iestatījumos.',
    openSettings: 'Atvērt iestatījumus',
  },
};

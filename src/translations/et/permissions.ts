/*
 * Estonian texts for when the system denies local network or Bluetooth access.
 */
import type { FinishedTranslation } from '../key';

/**
 * The messages differ in what is out of reach: printers and payment terminals on the network,
 * printers and card readers over Bluetooth.
 */
export const permissions: FinishedTranslation['permissions'] = {
  openSettings: 'Ava sätted',
  localNetwork: {
    title: 'Ligipääs kohtvõrgule on keelatud',
    message: 'Kassa vajab seda printerite ja makseterminalide jaoks. Luba see süsteemi sätetes.',
    openSettings: 'Ava sätted',
  },
  bluetooth: {
    title: 'Bluetoothi kasutamine on keelatud',
    message: 'Kassa vajab seda printerite ja kaardilugejate jaoks. Luba see süsteemi sätetes.',
    openSettings: 'Ava sätted',
  },
};

/*
 * Finnish texts for when the system blocks the local network or Bluetooth. These two are nested
 * groups, so their keys run one level deeper, as in labels.permissions.bluetooth.title.
 */
import type { FinishedTranslation } from '../key';

export const permissions: FinishedTranslation['permissions'] = {
  openSettings: 'Avaa asetukset',
  localNetwork: {
    title: 'Lähiverkon käyttö on estetty',
    message: 'Kassa tarvitsee sitä tulostimiin ja päätteisiin. Salli se järjestelmän asetuksissa.',
    openSettings: 'Avaa asetukset',
  },
  bluetooth: {
    title: 'Bluetoothin käyttö on estetty',
    message: 'Kassa tarvitsee sitä tulostimiin ja kortinlukijoihin. Salli se järjestelmän asetuksissa.',
    openSettings: 'Avaa asetukset',
  },
};

/*
 * Estonian labels for the state of the POS: versions, log level, connected devices and unsent
 * changes.
 */
import type { FinishedTranslation } from '../key';

/**
 * websocketOff is a whole sentence, saying that live updates do not work.
 */
export const config: FinishedTranslation['config'] = {
  POS: 'Kassa',
  logLevel: 'Logitase',
  connectedDevices: 'Ühendatud seadmed',
  apiVersion: 'API-versioon',
  appVersion: 'Rakenduse versioon',
  unsentActivities: 'Saatmata muudatused',
  companyName: 'Ettevõte',
  api: 'API',
  websocketOff: 'Reaalajas uuendused ei tööta',
};

/*
 * Finnish labels for facts about the till, such as its versions, log level and unsent changes,
 * plus a notice that live updates are down.
 */
import type { FinishedTranslation } from '../key';

export const config: FinishedTranslation['config'] = {
  POS: 'Kassa',
  logLevel: 'Lokitaso',
  connectedDevices: 'Liitetyt laitteet',
  apiVersion: 'API-versio',
  appVersion: 'Sovelluksen versio',
  unsentActivities: 'Lähettämättömät muutokset',
  companyName: 'Yritys',
  api: 'API',
  websocketOff: 'Reaaliaikainen päivitys ei toimi',
};

/*
 * Latvian labels for facts about the till, its versions and devices, with a note that real-time
 * updates are off.
 */
import type { FinishedTranslation } from '../key';

export const config: FinishedTranslation['config'] = {
  POS: 'Kase',
  logLevel: 'Žurnāla līmenis',
  connectedDevices: 'Pievienotās ierīces',
  apiVersion: 'API versija',
  appVersion: 'Lietotnes versija',
  unsentActivities: 'Nenosūtītās izmaiņas',
  companyName: 'Uzņēmums',
  api: 'API',
  websocketOff: 'Atjaunināšana reāllaikā ir izslēgta',
};

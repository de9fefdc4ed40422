/*
 * Latvian texts for choosing which till this device is, from the free ones or from all.
 */
import type { FinishedTranslation } from '../key';

/**
 * Choosing a till that is in use disconnects its present device, and both allCashpointsWarning and
 * confirmOverride have to say so.
 */
export const deviceActivation: FinishedTranslation['deviceActivation'] = {
  title: 'Kura kase šī ir?',
  subtitle: 'Izvēlieties to sarakstā',
  unassignedCashpoints: 'Brīvās (%{count})',
  allCashpoints: 'Visas (%{count})',
  assigned: 'Aizņemta',
  callCentre: 'Zvanu centrs',
  allCashpointsWarning: 'Ja izvēlēsieties aizņemtu kasi, tās pašreizējā ierīce tiks atvienota',
  noCashpoints: 'Nav pieejamu kašu. Pievienojiet kasi pārvaldības vidē.',
  cashpoint: 'Kase',
  salepoint: 'Tirdzniecības vieta',
  confirmTitle: 'Vai šajā ierīcē izmantot šo kasi?',
  confirmContent: 'Izvēlētā kase:',
  cancel: 'Atcelt',
  confirm: 'Apstiprināt',
  confirmOverride: 'Šo kasi izmanto cita ierīce. Tā tiks atvienota.',
  failed: 'Neizdevās piešķirt kasi. Mēģiniet vēlreiz.',
};

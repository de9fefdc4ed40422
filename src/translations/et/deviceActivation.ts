/*
 * Estonian texts for choosing which cash point this device is, from the free ones or from all of
 * them.
 */
import type { FinishedTranslation } from '../key';

/**
 * A cash point in use can be chosen too, but its present device is then logged out.
 * allCashpointsWarning and confirmOverride both say so and must stay in agreement.
 */
export const deviceActivation: FinishedTranslation['deviceActivation'] = {
  title: 'Mis kassa see on?',
  subtitle: 'Vali see loendist',
  unassignedCashpoints: 'Vabad (%{count})',
  allCashpoints: 'Kõik (%{count})',
  assigned: 'Kasutusel',
  callCentre: 'Kõnekeskus',
  allCashpointsWarning: 'Kui valid kasutusel oleva kassa, logitakse selle praegune seade välja',
  noCashpoints: 'Ühtegi kassat pole. Lisa kassa halduskeskkonnas.',
  cashpoint: 'Kassa',
  salepoint: 'Müügikoht',
  confirmTitle: 'Kas kasutada seda kassat selles seadmes?',
  confirmContent: 'Valitud kassa:',
  cancel: 'Loobu',
  confirm: 'Kinnita',
  confirmOverride: 'Teine seade, mis seda kassat kasutab, logitakse välja.',
  failed: 'Kassat ei õnnestunud määrata. Proovi uuesti.',
};

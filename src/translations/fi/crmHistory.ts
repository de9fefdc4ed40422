/*
 * Finnish texts for a client's purchase history; notRead says that loading failed, while noHistory
 * says that the period holds no purchases.
 */
import type { FinishedTranslation } from '../key';

export const crmHistory: FinishedTranslation['crmHistory'] = {
  thisMonth: 'Tämä kk',
  previousMonth: 'Viime kk',
  selectPeriod: 'Jakso',
  notRead: 'Ostoja ei voitu ladata',
  noHistory: 'Ei ostoja tällä jaksolla',
  businessClientHistory: 'Yrityksen ostot',
  topProducts: 'Ostetuimmat',
  topProductsBusinessClient: 'Yrityksen ostetuimmat',
};

/*
 * Latvian texts for purchases by period, with separate titles for a company. notRead means that
 * loading failed, noHistory that the period has no purchases.
 */
import type { FinishedTranslation } from '../key';

export const crmHistory: FinishedTranslation['crmHistory'] = {
  thisMonth: 'Šis mēnesis',
  previousMonth: 'Pagājušais',
  selectPeriod: 'Periods',
  notRead: 'Neizdevās ielādēt pirkumus',
  noHistory: 'Šajā periodā nav pirkumu',
  businessClientHistory: 'Uzņēmuma pirkumi',
  topProducts: 'Pirktākās preces',
  topProductsBusinessClient: 'Uzņēmuma pirktākās preces',
};

/*
 * Estonian texts for the past purchases of a client or a company in a chosen period.
 */
import type { FinishedTranslation } from '../key';

/**
 * notRead means the purchases could not be loaded, noHistory that there were none; keep the two
 * apart.
 */
export const crmHistory: FinishedTranslation['crmHistory'] = {
  thisMonth: 'See kuu',
  previousMonth: 'Eelmine kuu',
  selectPeriod: 'Periood',
  notRead: 'Oste ei õnnestunud laadida',
  noHistory: 'Sel perioodil oste pole',
  businessClientHistory: 'Ettevõtte ostud',
  topProducts: 'Lemmikud',
  topProductsBusinessClient: 'Ettevõtte lemmikud',
};

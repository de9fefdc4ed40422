/*
 * Russian texts for the purchases of a client or a company over a chosen period. A failed load and
 * an empty period read differently.
 */
import type { FinishedTranslation } from '../key';

export const crmHistory: FinishedTranslation['crmHistory'] = {
  thisMonth: 'Этот месяц',
  previousMonth: 'Прошлый',
  selectPeriod: 'Период',
  notRead: 'Не удалось загрузить покупки',
  noHistory: 'За этот период покупок нет',
  businessClientHistory: 'Покупки компании',
  topProducts: 'Топ товаров',
  topProductsBusinessClient: 'Топ товаров компании',
};

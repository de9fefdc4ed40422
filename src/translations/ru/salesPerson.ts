/*
 * Russian texts for choosing the salesperson, also among users of other sales points.
 */
import type { FinishedTranslation } from '../key';

export const salesPerson: FinishedTranslation['salesPerson'] = {
  title: 'Продавец',
  search: 'Поиск пользователя',
  showOtherSalePoints: 'Показать пользователей других торговых точек',
  noUsers: 'Пользователи не найдены',
};

/*
 * Latvian texts for picking a salesperson, also among users of other sales points.
 */
import type { FinishedTranslation } from '../key';

export const salesPerson: FinishedTranslation['salesPerson'] = {
  title: 'Pārdevējs',
  search: 'Meklēt lietotājus',
  showOtherSalePoints: 'Rādīt citu tirdzniecības vietu lietotājus',
  noUsers: 'Lietotāji nav atrasti',
};

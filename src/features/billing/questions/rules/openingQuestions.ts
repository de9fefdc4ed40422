import { CREDIT_BILL } from '@/core/constants/codes';
import type { RootState } from '@/core/store/state';
import { setting } from '@/features/config/settings';
import type { Invoice } from '@/features/invoice/types';
import { questionsAsked } from '@/features/statistics/rules/questions';

/** Of a bill that comes from the back office only that knows whether something is still to be answered. */
function promptInvoiceStartStatistics({ statistics }: RootState, { own, statisticsFilled }: Invoice): boolean {
  const isOpen = own.synced ? statisticsFilled === false : !statisticsFilled;
  return isOpen && questionsAsked(statistics.enabledConfigs, 'before').length > 0;
}

/** What the shop wants to know before anything is put on a bill. */
export interface OpeningQuestions {
  statistics: boolean;
  feature: boolean;
}

/** Nothing when there is nothing to ask. Whoever gives goods back has told all of it with the bill that they stood on. */
export function openingQuestions(state: RootState, invoice: Invoice): OpeningQuestions | null {
  if (invoice.invoiceMode === CREDIT_BILL) return null;
  const statistics = promptInvoiceStartStatistics(state, invoice);
  const feature = setting(state, 'askFeatureBefore') && !invoice.own.synced && !invoice.featureFilled;
  return statistics || feature ? { statistics, feature } : null;
}

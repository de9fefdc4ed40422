import type { Invoice, InvoiceContent } from '@/features/invoice/types';
import { getStateValue } from '@/features/statistics/rules/questions';
import type { EnabledStatistic } from '@/features/statistics/types';

/** What is answered to the shop's questions about a bill, as texts while they are being given. */
export type StatisticsAnswers = Record<'clientCount' | 'customInfo1' | 'customInfo2', string>;

export const answersOf = ({ clientCount, customInfo1, customInfo2 }: Invoice): StatisticsAnswers => ({
  clientCount: clientCount ? String(clientCount) : '',
  customInfo1: customInfo1 ?? '',
  customInfo2: customInfo2 ?? '',
});

/** Nobody at the table is no answer. */
export function isAnswered({ keyword }: Pick<EnabledStatistic, 'keyword'>, answers: StatisticsAnswers): boolean {
  const field = getStateValue(keyword);
  return field === 'clientCount' ? Number(answers.clientCount) > 0 : !!answers[field];
}

/** The fields that the answers give a bill. Where none was given, the one of before stays. */
export function answeredFields({ clientCount, ...own }: StatisticsAnswers): Partial<InvoiceContent> {
  const given = Object.fromEntries(Object.entries(own).filter(([, answer]) => answer));
  const guests = Number(clientCount);
  return { statisticsFilled: true, ...given, ...(guests > 0 ? { clientCount: guests } : {}) };
}

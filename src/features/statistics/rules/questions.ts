import { valueOfEntry } from '@/features/config/settings';
import type { PosConfigV2 } from '@/features/config/types';
import type { Invoice } from '@/features/invoice/types';
import type { EnabledStatistic, StatisticsConfigEntry } from '../types';

const QUESTIONS = [
  'askCustomInfo1',
  'askCustomInfo1Before',
  'askCustomInfo2',
  'askCustomInfo2Before',
  'askClientCount',
  'askClientCountBefore',
] as const;

const isBefore = ({ keyword }: Pick<EnabledStatistic, 'keyword'>): boolean => keyword.toLowerCase().includes('before');

/** The questions that are switched on, as the shop has worded them. Without answers to choose from there is none. */
export function enabledQuestions(
  config: PosConfigV2,
  definitions: readonly StatisticsConfigEntry[],
): EnabledStatistic[] {
  return QUESTIONS.flatMap((keyword): EnabledStatistic[] => {
    const entry = config[keyword];
    if (!valueOfEntry(keyword, entry)) return [];
    const number = Number(/\d/.exec(keyword)?.[0]);
    if (!number) return [{ ...entry, keyword }];
    const definition = definitions.find(({ statisticsNumber }) => statisticsNumber === number);
    const { statisticsName: textValue = '', statisticValues: values = [] } = definition ?? {};
    return values.length > 0 ? [{ ...entry, keyword, textValue, values, isBefore: isBefore({ keyword }) }] : [];
  });
}

export const hasBeforeStatistics = (questions: readonly EnabledStatistic[]): boolean => questions.some(isBefore);

/** When the shop asks: before the order, before the bill ends, or whenever somebody changes the answers. */
export type AskedWhen = 'before' | 'after' | 'edit';

/** What is asked then: first how many guests there are. */
export function questionsAsked(enabled: readonly EnabledStatistic[], when: AskedWhen): EnabledStatistic[] {
  const isDue = (question: EnabledStatistic) => isBefore(question) === (when !== 'after');
  const guests = enabled.find((question) => !question.values && (when === 'edit' || isDue(question)));
  const own = enabled.filter((question) => question.values && isDue(question));
  return guests ? [guests, ...own] : own;
}

/** Where the bill keeps the answer to a question. */
export function getStateValue(keyword: string): 'customInfo1' | 'customInfo2' | 'clientCount' {
  if (keyword.includes('1')) return 'customInfo1';
  return keyword.includes('2') ? 'customInfo2' : 'clientCount';
}

/** One of the shop's own questions should have been answered before the order was taken. */
export const inCompleteStatistics = (
  invoice: Pick<Invoice, 'customInfo1' | 'customInfo2' | 'clientCount'>,
  questions: readonly EnabledStatistic[],
): boolean =>
  questions.some((question) => isBefore(question) && question.values && !invoice[getStateValue(question.keyword)]);

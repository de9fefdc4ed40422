/*
 * Asks the back office for a survey request and writes the answer back. The three exported writers
 * differ only in the status and fields they pass to put, which builds the address.
 */
import { communicate } from '@/core/api/communicate';
import { sendWrite } from '@/core/api/fetchData';
import type { FeedbackRequest } from '@/features/waiter/types';

const SurveyState = { postponed: 1, answered: 2, refused: 3 } as const;

/**
 * Followed by a user's id when asking, but by a response's id when answering.
 */
const ANSWERS = 'FeedbackSurveyResponses/';

/** Whether the back office would like to know what this user thinks of the till. */
export async function askForSurvey(vxUserId: number, signal: AbortSignal): Promise<FeedbackRequest> {
  const call = { url: `${ANSWERS}${vxUserId}`, version: 'v2', options: { signal }, disableLogging: true };
  return (await communicate<FeedbackRequest>(call)).data.data;
}

/**
 * Encoding keeps the id within one segment of the path: "a/b" becomes "a%2Fb".
 */
const put = (responseId: number | string, answer: object): Promise<unknown> =>
  sendWrite('put', `${ANSWERS}${encodeURIComponent(responseId)}`, answer);

export const putAnswer = (responseId: number | string, rating: number, userComment: string): Promise<unknown> =>
  put(responseId, { status: SurveyState.answered, rating, userComment });

export const putPostponed = (responseId: number | string, postponedUntil: string): Promise<unknown> =>
  put(responseId, { status: SurveyState.postponed, postponedUntil });

export const putRefused = (responseId: number | string): Promise<unknown> =>
  put(responseId, { status: SurveyState.refused });

/*
 * Carries out the three answers to a survey in the same way: read the response's id from the
 * store, send the answer without waiting, and update the store at once. A failed request therefore
 * only leaves a warning in the console, and the store isn't rolled back. Without an id nothing is
 * sent or changed.
 */
import dayjs from 'dayjs';
import { messageOf } from '@/core/api/errors';
import type { ThunkAction } from '@/core/store/thunk';
import { showToaster } from '@/core/toaster/toaster';
import { actionTime } from '@/core/utils/timeStamps';
import { clearSurveyData, postponeSurvey } from '@/features/waiter/actions';
import { putAnswer, putPostponed, putRefused } from './api';

/** Nobody is bothered about a survey that didn't arrive: the back office asks again another day. */
const lost = (error: unknown): void => console.warn('The survey was not sent:', messageOf(error));

export const sendSurvey =
  (rating: number, comment: string): ThunkAction =>
  (dispatch, getState) => {
    // Read before clearSurveyData is dispatched, as the request needs the id.
    const { responseId } = getState().waiter.feedbackRequest;
    if (!responseId) return;
    putAnswer(responseId, rating, comment).then(() => showToaster('labels.feedbackSurvey.thankYou'), lost);
    dispatch(clearSurveyData());
  };

export const putSurveyOff = (): ThunkAction => (dispatch, getState) => {
  const { responseId } = getState().waiter.feedbackRequest;
  if (!responseId) return;
  // One value serves both the back office and the store, so they agree on the time: put off at
  // 18:30, it holds until 18:30 the next day.
  const tomorrow = actionTime(dayjs().add(1, 'day').valueOf());
  putPostponed(responseId, tomorrow).catch(lost);
  dispatch(postponeSurvey(tomorrow));
};

export const refuseSurvey = (): ThunkAction => (dispatch, getState) => {
  const { responseId } = getState().waiter.feedbackRequest;
  if (!responseId) return;
  putRefused(responseId).catch(lost);
  dispatch(clearSurveyData());
};

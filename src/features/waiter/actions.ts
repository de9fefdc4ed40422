/*
 * Builds plain action objects for the waiter reducer; `as const` keeps each `type` a literal, so
 * actions can be told apart by it.
 */
import type { FeedbackRequest } from './types';

export const loginAsManager = () => ({ type: 'Waiter/LOGIN_AS_MANAGER' }) as const;
export const clearWaiterError = () => ({ type: 'Waiter/CLEAR_WAITER_ERROR' }) as const;

/**
 * The id lets the reducer drop a survey meant for somebody other than the active waiter.
 */
export const setSurvey = (survey: FeedbackRequest, vxUserId: number) =>
  ({ type: 'Waiter/SET_SURVEY', survey, vxUserId }) as const;
export const clearSurveyData = () => ({ type: 'Waiter/CLEAR_SURVEY' }) as const;
export const postponeSurvey = (postponedUntil: string) => ({ type: 'Waiter/POSTPONE_SURVEY', postponedUntil }) as const;

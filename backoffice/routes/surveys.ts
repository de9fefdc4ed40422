import type { Call, Routes } from '../call';
import { integer, Refusal, record } from '../call';

/** What a user thinks of the till; they are asked until they have answered or refused. */
export interface Survey {
  responseId: number;
  vxUserId: number;
  /** 1 put off, 2 answered, 3 refused; missing until the user has said anything. */
  status?: number;
  rating?: number;
  userComment?: string;
  postponedUntil?: string;
}

declare module '../tables' {
  interface TableRows {
    surveys: Survey;
  }
}

const PUT_OFF = 1;

function openSurvey({ tables, params }: Call) {
  const vxUserId = integer(params.vxUserId, 'vxUserId');
  const open = tables.all('surveys').find((each) => each.vxUserId === vxUserId && (each.status ?? PUT_OFF) === PUT_OFF);
  return {
    needsAnswer: open !== undefined,
    responseId: open?.responseId ?? null,
    postponedUntil: open?.postponedUntil ?? null,
  };
}

function keepAnswer({ tables, params, body }: Call): void {
  const survey = tables.get('surveys', integer(params.responseId, 'responseId'));
  if (!survey) throw new Refusal(404, 'Survey_NotFound', 'Nobody asked for this answer');
  const { status, rating, userComment, postponedUntil } = record(body) as Partial<Survey>;
  tables.put('surveys', survey.responseId, { ...survey, status, rating, userComment, postponedUntil });
}

export const surveyRoutes: Routes = {
  'GET v2/FeedbackSurveyResponses/:vxUserId': openSurvey,
  'PUT FeedbackSurveyResponses/:responseId': keepAnswer,
};

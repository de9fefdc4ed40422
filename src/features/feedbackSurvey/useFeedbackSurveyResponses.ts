/*
 * Fetches the survey request for the active waiter and puts it in the store if it needs an answer.
 * A change of waiter or an unmount aborts the running request, and failures are ignored.
 */
import { useEffect } from 'react';
import { useDispatch, useSelector } from '@/core/store/hooks';
import { setSurvey } from '@/features/waiter/actions';
import { selectActiveWaiter } from '@/features/waiter/selectors';
import { askForSurvey } from './api';

/** Asks once for each waiter who comes to work. */
export function useFeedbackSurveyResponses(): void {
  const dispatch = useDispatch();
  const vxUserId = useSelector((state) => selectActiveWaiter(state)?.vxUserId);
  useEffect(() => {
    if (vxUserId === undefined) return;
    const request = new AbortController();
    askForSurvey(vxUserId, request.signal).then(
      (survey) => {
        // An answer that arrives after the abort is dropped, so one waiter's survey doesn't appear
        // for the next.
        if (survey?.needsAnswer && !request.signal.aborted) dispatch(setSurvey(survey, vxUserId));
      },
      () => {},
    );
    return () => request.abort();
  }, [vxUserId, dispatch]);
}

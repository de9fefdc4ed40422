// @vitest-environment jsdom
import 'fake-indexeddb/auto';
import { act, cleanup, fireEvent, render, screen, waitFor } from '@testing-library/react';
import { Provider } from 'react-redux';
import type { Store as ReduxStore } from 'redux';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { envConfig } from '@/core/constants/environment';
import type { AnyAction } from '@/core/store/actions';
import { createStore } from '@/core/store/createStore';
import type { Store } from '@/core/store/holder';
import { holdStore } from '@/core/store/holder';
import { runThunks } from '@/core/store/middleware';
import { createRootReducer } from '@/core/store/rootReducer';
import { handleActivate } from '@/features/auth/operations/handleActivate';
import { FeedbackSurveyPopup } from '@/features/feedbackSurvey/FeedbackSurveyPopup';
import { useFeedbackSurveyResponses } from '@/features/feedbackSurvey/useFeedbackSurveyResponses';
import { DataUpdatePopup } from '@/features/settings/DataUpdatePopup';
import type { PlainTranslationKey } from '@/translations/key';
import { translate } from '@/translations/translate';
import type { RunningBackOffice } from '../../../backoffice/server';
import { startBackOffice } from '../../../backoffice/server';
import { reducers } from '../reducers';

const ADA = { vxUserId: 11, userRights: {} };
const QUESTION = 5;

let office: RunningBackOffice;
let till: Store;

function Notices() {
  useFeedbackSurveyResponses();
  return (
    <>
      <DataUpdatePopup />
      <FeedbackSurveyPopup />
    </>
  );
}

beforeEach(async () => {
  office = await startBackOffice();
  envConfig.API = office.address;
  till = createStore(createRootReducer(reducers), [runThunks]);
  holdStore(till);
  await till.dispatch(handleActivate('1111-2222-3333'));
  render(
    <Provider store={till as unknown as ReduxStore}>
      <Notices />
    </Provider>,
  );
});
afterEach(async () => {
  cleanup();
  holdStore(null);
  await office.stop();
});

const dispatch = (action: AnyAction) => act(() => void till.dispatch(action));
const press = (label: PlainTranslationKey) => fireEvent.click(screen.getByRole('button', { name: translate(label) }));
const answered = (request: string) =>
  office.requests.filter((each) => each.request.startsWith(request) && each.status === 200).length;

test('a waiter puts the survey off, finds it again and answers it', async () => {
  office.tables.put('surveys', QUESTION, { responseId: QUESTION, vxUserId: ADA.vxUserId });
  dispatch({ type: 'Waiter/SELECT_SUCCESS', waiter: ADA });
  await screen.findByRole('dialog');
  press('labels.feedbackSurvey.rateLater');
  await waitFor(() => expect(office.tables.get('surveys', QUESTION)?.status).toBe(1));

  press('labels.feedbackSurvey.feedback');
  const send = await screen.findByRole('button', { name: translate('labels.feedbackSurvey.send') });
  fireEvent.change(screen.getByRole('textbox'), { target: { value: 'Quick' } });
  expect(send).toHaveProperty('disabled', true);
  fireEvent.click(screen.getByTestId('rating-4'));
  fireEvent.click(send);
  await waitFor(() =>
    expect(office.tables.get('surveys', QUESTION)).toMatchObject({ status: 2, rating: 4, userComment: 'Quick' }),
  );
  expect(till.getState().waiter.feedbackRequest.needsAnswer).toBe(false);
});

test('a survey that was closed asks no second time when the waiter comes back from a table', async () => {
  office.tables.put('surveys', QUESTION, { responseId: QUESTION, vxUserId: ADA.vxUserId });
  dispatch({ type: 'Waiter/SELECT_SUCCESS', waiter: ADA });
  await screen.findByRole('dialog');
  press('labels.button.close');
  await screen.findByRole('button', { name: translate('labels.feedbackSurvey.rateNow') });
  cleanup();
  render(
    <Provider store={till as unknown as ReduxStore}>
      <FeedbackSurveyPopup />
    </Provider>,
  );
  expect(screen.queryByRole('dialog')).toBeNull();
  press('labels.feedbackSurvey.rateNow');
  await screen.findByRole('dialog');
});

test('whoever owes no answer sees nothing', async () => {
  dispatch({ type: 'Waiter/SELECT_SUCCESS', waiter: ADA });
  await waitFor(() => expect(answered('GET v2/FeedbackSurveyResponses')).toBe(1));
  expect(screen.queryByRole('button')).toBeNull();
});

test('newer data is offered once, and a till without data never asks for it', async () => {
  dispatch({ type: 'Offline/STATUS_CHANGED', payload: { online: true } });
  expect(answered('GET DataUpdate')).toBe(0);
  dispatch({ type: 'GET_MAX_ROW_VERSION', rowVersion: 1 });
  await screen.findByText(translate('labels.dataUpdate.updateAvailable'));
  press('labels.dataUpdate.updateLater');
  dispatch({ type: 'Offline/STATUS_CHANGED', payload: { online: false } });
  dispatch({ type: 'Offline/STATUS_CHANGED', payload: { online: true } });
  await vi.waitFor(() => expect(answered('GET DataUpdate')).toBe(1));
  expect(screen.queryByText(translate('labels.dataUpdate.updateAvailable'))).toBeNull();
});

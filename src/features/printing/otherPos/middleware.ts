import { answerStatus } from '@/core/outbox/retries';
import type { QueuedAction } from '@/core/outbox/types';
import type { AnyAction } from '@/core/store/actions';
import type { Middleware } from '@/core/store/middleware';
import { onActions } from '@/core/store/middleware';
import type { RootState } from '@/core/store/state';
import { showToaster } from '@/core/toaster/toaster';
import { MOCK_TEST_COMMAND } from '../layout/tokens';
import { giveUp, printComplete } from '../queue/reports';
import { findJob } from '../rules/jobs';
import { awaitPapers } from './receive';
import { paperOf } from './send';

const THERE_ALREADY = 409;

const isWaiting = ({ offline }: RootState, { meta }: QueuedAction): boolean =>
  offline.outbox.some((entry) => entry.meta.transaction === meta.transaction);

/** What other tills have sent here meanwhile comes with the reload that follows. */
const hasConnected = (action: AnyAction, { offline }: RootState): boolean =>
  action.type === 'Offline/STATUS_CHANGED' && action.payload.online && !offline.online;

/** A paper for another till's printer leaves the line with the back office's answer to it. */
export const otherPosMiddleware: Middleware = onActions((action, next, { dispatch, getState }) => {
  if (hasConnected(action, getState())) dispatch(awaitPapers());
  const result = next(action);
  const entry = action.meta?.completed ? (action.meta.offlineAction as QueuedAction | undefined) : undefined;
  const paper = paperOf(entry);
  if (!entry || !paper || isWaiting(getState(), entry)) return result;
  const { receipt, device } = paper;
  const { payload } = action as { payload?: unknown };
  if (action.meta?.success || answerStatus(payload) === THERE_ALREADY) {
    dispatch(printComplete(`COMPLETE: POS: ${device.destinationCashpoint}`, receipt, device));
    if (receipt.includes(MOCK_TEST_COMMAND)) {
      const i18nOptions = { pos: device.destinationCashpoint ?? '' };
      showToaster('labels.receipts.testSentToPos', { type: 'success', i18nOptions });
    }
    return result;
  }
  const job = findJob(getState().printers.jobs, receipt, device);
  if (job) dispatch(giveUp(job, `POS: ${device.destinationCashpoint}: refused with ${answerStatus(payload)}`));
  return result;
});

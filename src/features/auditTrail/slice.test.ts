import { expect, test } from 'vitest';
import { composeLog } from '@/features/logs/rules/composeLog';
import type { LogsState } from '@/features/logs/types';
import { logsReducer } from './slice';

const at = (actionTime: string) => composeLog(301, { actionTime });

test('a list that was restored while a batch was on its way keeps what came after the batch, by the moment', () => {
  const lastLog = at('2025-10-26T03:30:00.000+03:00');
  const earlier = at('2025-10-26T03:29:00.000+03:00');
  // Half an hour later by the sun, earlier on the wall: the clocks went back.
  const later = at('2025-10-26T03:00:00.000+02:00');
  const state: LogsState = { list: [earlier, { ...lastLog }, later], deviceLogs: [] };
  const cleared = logsReducer(state, { type: 'CLEAR_LOGS', lastLog, actionTime: lastLog.actionTime });
  expect(cleared.list).toEqual([later]);
});

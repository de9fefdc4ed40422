import { expect, test } from 'vitest';
import { loadPosConfigV2 } from '@/features/config/operations/posConfig';
import { provideServices } from '../services';
import { startTill } from '../testing/startTill';

test("the shop's questions come with its settings, or neither does", async () => {
  const { office, till, stop } = await startTill();
  const takeBack = provideServices();
  const before = till.getState().config.posConfigV2;
  office.disturbances.add('GET Config/Statistics', { kind: 'refuse', status: 500 }, 1);
  await expect(till.dispatch(loadPosConfigV2())).rejects.toThrow();
  expect(till.getState().config.posConfigV2).toBe(before);
  await till.dispatch(loadPosConfigV2());
  expect(till.getState().config.posConfigV2).not.toBe(before);
  expect(office.requests.filter(({ request }) => request === 'GET Config/Statistics')).toHaveLength(2);
  takeBack();
  await stop();
});

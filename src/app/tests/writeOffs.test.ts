import { afterEach, beforeEach, expect, test } from 'vitest';
import type { Store } from '@/core/store/holder';
import { fetchWriteOffStores, submitWriteOff } from '@/features/stock/operations/writeOff';
import { settledStore, storeChoices } from '@/features/stock/rules/storeOptions';
import type { RunningBackOffice } from '../../../backoffice/server';
import { startTill } from '../testing/startTill';

let office: RunningBackOffice;
let till: Store;
let stop: () => Promise<void>;

beforeEach(async () => {
  ({ office, till, stop } = await startTill());
  till.dispatch({ type: 'LOAD_POS_CONFIG_V2_SUCCESS', data: { enableWriteOff: { booleanValue: true } } });
  till.dispatch({ type: 'Waiter/SELECT_SUCCESS', waiter: { vxUserId: 11, userRights: {} } });
  till.dispatch({ type: 'WriteOff/INIT_STORE', payload: 1 });
});
afterEach(() => stop());

const draft = () => till.getState().writeOff.draft;
const put = (productId: number, quantity: number) =>
  till.dispatch({ type: 'WriteOff/UPSERT_ROW', payload: { productId, quantity, comment: '' } });
const anyProduct = () => office.tables.all('products')[0]?.productId ?? 0;

test('what was sent and never answered is marked until the back office refuses or confirms a repeat', async () => {
  const productId = anyProduct();
  put(productId, 2);
  office.disturbances.add('POST Stores/WriteOff', { kind: 'cutAfter' }, 1);
  expect(await till.dispatch(submitWriteOff())).toEqual({ ok: false, messages: [], isUnanswered: true });
  expect(office.tables.all('writeOffs')).toHaveLength(1);
  expect(draft()).toMatchObject({ isUnanswered: true, rows: [{ productId }] });

  put(99_999_999, 1);
  const refused = await till.dispatch(submitWriteOff());
  expect(refused).toMatchObject({ ok: false, messages: ['There is no product 99999999'] });
  expect(draft()).toMatchObject({ isUnanswered: false, touched: true });

  till.dispatch({ type: 'WriteOff/REMOVE_ROW', payload: 99_999_999 });
  expect(await till.dispatch(submitWriteOff())).toMatchObject({ ok: true, document: { documentName: 'WO-0002' } });
  expect(draft()).toEqual({ storeId: 1, comment: '', rows: [], touched: false, isUnanswered: false });
});

test('a draft for a store that the next user may not use waits for a choice; an empty one takes the own store', async () => {
  till.dispatch({ type: 'WriteOff/INIT_STORE', payload: 7 });
  const settled = () => settledStore(draft(), till.getState().writeOff, 1);
  expect([settled(), storeChoices(till.getState().writeOff, 1).map(({ label }) => label)]).toEqual([7, ['#1', '#7']]);
  await till.dispatch(fetchWriteOffStores(11));
  expect([settled(), storeChoices(till.getState().writeOff, 1)[0]?.label]).toEqual([1, 'Cellar']);
  put(anyProduct(), 1);
  expect(settled()).toBeNull();
});

// @vitest-environment jsdom
import { act, cleanup, fireEvent, screen } from '@testing-library/react';
import { afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { CREDIT_BILL } from '@/core/constants/codes';
import { fetchAhead } from '@/core/utils/laterCode';
import { addInvoice } from '@/features/billing/operations/addInvoice';
import { changeInvoice } from '@/features/billing/operations/changeInvoice';
import { submitInvoice } from '@/features/billing/operations/submitInvoice';
import { openingQuestions } from '@/features/billing/questions/rules/openingQuestions';
import type { PosConfigV2 } from '@/features/config/types';
import { newInvoiceMarks } from '@/features/invoice/rules/marks';
import { selectInvoice } from '@/features/invoice/selectors';
import type { Invoice } from '@/features/invoice/types';
import { openingChoices } from '@/features/invoicePage/page/operations/openingChoices';
import type { InvoicePageStore } from '@/features/invoicePage/pageContext';
import type { StatisticsConfigEntry } from '@/features/statistics/types';
import { showBillDialogs } from '../testing/billPage';
import type { Shop } from '../testing/smallShop';
import { BURGER, closeShop, openShop, toldToKitchen } from '../testing/smallShop';

let shop: Shop;
let bill: number;
const back = vi.fn();

const header = () => selectInvoice(shop.till.getState(), bill) as Invoice;
const press = (name: string) => act(async () => void fireEvent.click(screen.getByRole('button', { name })));
const canPress = (name: string) => !(screen.getByRole('button', { name }) as HTMLButtonElement).disabled;

const ask = (questions: string[], settings: PosConfigV2 = {}) => {
  const asked = Object.fromEntries(questions.map((keyword) => [keyword, { intValue: 1 }]));
  const data = { ...shop.till.getState().config.posConfigV2, ...asked, ...settings };
  const statisticsConfig: StatisticsConfigEntry[] = [
    { statisticsNumber: 1, statisticsName: 'How did you find us?', statisticValues: [] },
    { statisticsNumber: 2, statisticsName: 'Occasion', statisticValues: ['Lunch', 'Dinner'] },
  ];
  shop.till.dispatch({ type: 'LOAD_POS_CONFIG_V2_SUCCESS', data, statisticsConfig });
};

function openPage(): InvoicePageStore {
  const choices = shop.till.dispatch(openingChoices(bill));
  return showBillDialogs(shop.till, bill, choices, back);
}

// The test's page has nothing that could be scrolled.
beforeAll(fetchAhead, 60_000);
beforeEach(async () => {
  back.mockClear();
  shop = openShop();
  bill = await shop.till.dispatch(addInvoice('5', 11));
});
afterEach(() => {
  cleanup();
  closeShop();
});

const synced = { own: { ...newInvoiceMarks(), synced: true } };

test.each<[string, string[], Partial<Invoice>, object | null]>([
  ['a new bill is asked all', ['askClientCountBefore', 'askFeatureBefore'], {}, { statistics: true, feature: true }],
  ['one that was answered is not asked again', ['askClientCountBefore'], { statisticsFilled: true }, null],
  ['nor is one from elsewhere', ['askClientCountBefore', 'askFeatureBefore'], synced, null],
  [
    'unless the back office misses the answers',
    ['askClientCountBefore', 'askFeatureBefore'],
    { ...synced, statisticsFilled: false },
    { statistics: true, feature: false },
  ],
  ['nor one that gives goods back', ['askClientCountBefore', 'askFeatureBefore'], { invoiceMode: CREDIT_BILL }, null],
  ['a question without answers to choose from is none', ['askCustomInfo1Before'], {}, null],
  ['what is asked at the end is not asked now', ['askClientCount', 'askCustomInfo2', 'askFeature'], {}, null],
])('when a bill is opened: %s', (_case, questions, head, asked) => {
  ask(questions);
  expect(openingQuestions(shop.till.getState(), { ...header(), ...head })).toEqual(asked);
});

test('nothing is ordered before the number of guests, the occasion and a feature long enough are known', async () => {
  const featureMandatory = { booleanValue: true, intValue: 3 };
  ask(['askClientCountBefore', 'askCustomInfo2Before', 'askFeatureBefore'], { featureMandatory });
  const page = openPage();
  await press('Dinner');
  expect(canPress('Next')).toBe(false);
  await press('4');
  await press('Next');
  const field = screen.getByRole('textbox');
  fireEvent.change(field, { target: { value: ' ab ' } });
  expect(canPress('Confirm')).toBe(false);
  expect(screen.queryByText('Characters needed, at least: 3')).not.toBeNull();
  fireEvent.change(field, { target: { value: ' Smith ' } });
  fireEvent.change(field, { target: { value: 'x'.repeat(101) } });
  await press('Confirm');
  expect(header()).toMatchObject({ clientCount: 4, customInfo2: 'Dinner', feature: 'Smith', customInfo1: '' });
  expect([page.getState().dialogs, back.mock.calls]).toEqual([[], []]);
  expect(shop.till.dispatch(openingChoices(bill)).dialogs).toEqual([]);
});

test.each([
  ['the number of guests leaves the bill', ['askClientCountBefore', 'askFeatureBefore'], 1],
  ['a feature that nobody insists on goes on without it', ['askFeatureBefore'], 0],
])('who does not answer %s', async (_what, questions, timesLeft) => {
  ask(questions);
  openPage();
  await press('Cancel');
  expect(back).toHaveBeenCalledTimes(timesLeft);
  expect(screen.queryByRole('dialog')).toBeNull();
  expect(header()?.featureFilled).toBe(timesLeft ? undefined : true);
});

test('another number of guests reaches the others at once, and half an order no kitchen', async () => {
  ask(['askClientCountBefore', 'askCustomInfo2Before']);
  const page = openPage();
  act(() => page.getState().closeDialog('openingQuestions'));
  shop.till.dispatch(changeInvoice({ customInfo2: 'Lunch', clientCount: 2 }, bill));
  page.getState().addInvoiceRow(BURGER);
  shop.till.dispatch(submitInvoice(bill, false, false));
  await shop.send();
  act(() => page.getState().invoiceActionButtonTriggers.openEditStatistics?.());
  fireEvent.click(screen.getByText('Other number'));
  await press('1');
  await press('5');
  await act(async () => void fireEvent.click(screen.getAllByRole('button', { name: 'Confirm' }).at(-1) as HTMLElement));
  await press('Save');
  expect(header()).toMatchObject({ clientCount: 15, customInfo2: 'Lunch', own: { inQueue: true } });
  expect(toldToKitchen(shop.till)).toEqual([]);
});

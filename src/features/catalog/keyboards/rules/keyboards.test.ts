/*
 * Checks the rules for showing keyboards and buttons together with the reducer that feeds them.
 * One state, `loaded`, is built by replaying load actions through the reducer, and the tests on
 * order, groups and sub panels read from it. Deletions are reduced into a separate result, since
 * the sub panel test still needs button 7 afterwards.
 */
import { expect, test } from 'vitest';
import { KeyboardButtonKind } from '@/core/constants/enums';
import type { AnyAction } from '@/core/store/actions';
import { keyboardsReducer } from '../slice';
import type { Keyboard, KeyboardButton } from '../types';
import { getButtonColors } from './buttonColors';
import { buttonKeyOf, buttonSizeOf, getProductKeyboards, getShownButtons, openGroup, openSubPanel } from './levels';

/**
 * The `rowId` differs from the `kbdLayoutId` (101 for keyboard 1), so that deleting by the wrong
 * one of the two would show.
 */
const keyboard = (kbdLayoutId: number, sortOrder: number, fields: Partial<Keyboard> = {}): Keyboard => ({
  kbdLayoutId,
  rowId: 100 + kbdLayoutId,
  sortOrder,
  layoutType: 1,
  displayText: `keyboard ${kbdLayoutId}`,
  ...fields,
});

const button = (buttonId: number, kbdLayoutId: number, sortOrder: number): KeyboardButton => ({
  buttonId,
  kbdLayoutId,
  sortOrder,
  buttonKind: KeyboardButtonKind.group,
  objectId: 12,
  displayText: 'Drinks',
  backgroundColor: '#2196f3',
});

/**
 * WIPE_products yields the initial state, and the actions are then applied in the order given.
 */
const load = (...actions: AnyAction[]) =>
  actions.reduce(keyboardsReducer, keyboardsReducer(undefined, { type: 'WIPE_products' }));

/**
 * Keyboards and buttons arrive out of order on purpose. Keyboards 1 and 2 share sortOrder 1, so
 * their ids must break the tie, and keyboard 9 would come first if its layoutType didn't keep it
 * out.
 */
const loaded = load(
  {
    type: 'LOAD_KEYBOARDS_SUCCESS',
    data: [keyboard(3, 2), keyboard(1, 1), keyboard(2, 1), keyboard(9, 0, { layoutType: 2 })],
  },
  { type: 'LOAD_LAYOUTS_SUCCESS', data: [button(2, 1, 5), button(1, 1, 1), button(3, 3, 1)] },
  { type: 'Keyboards/LOAD_SUB_PANELS_SUCCESS', panels: [{ kbdLayoutId: 50, displayText: 'Wines', colCount: 3 }] },
  { type: 'Keyboards/LOAD_SUB_PANEL_BUTTONS_SUCCESS', buttons: { 50: [button(8, 50, 2), button(7, 50, 1)] } },
);

const ids = (buttons: readonly KeyboardButton[]) => buttons.map(({ buttonId }) => buttonId);

test('keyboards and buttons stand in the order of the back office from the first load on, and go by its numbers', () => {
  expect(getProductKeyboards(loaded.keyboards).map(({ kbdLayoutId }) => kbdLayoutId)).toEqual([1, 2, 3]);
  expect(ids(getShownButtons(1, undefined, loaded))).toEqual([1, 2]);
  // Button 1 lies on a keyboard and button 7 on sub panel 50, yet one action must take out both.
  // 101 is the rowId of keyboard 1.
  const after = [
    { type: 'DELETE/KeyboardLayouts', data: [1, 7], keys: null } as const,
    { type: 'DELETE/Keyboards', data: [101], keys: null } as const,
  ].reduce(keyboardsReducer, loaded);
  // Button 2 stays although its keyboard goes: deleting a keyboard leaves its buttons stored.
  expect(ids(after.keyboardLayouts)).toEqual([3, 2]);
  expect(ids(after.subPanelButtons[50] ?? [])).toEqual([8]);
  expect(getProductKeyboards(after.keyboards).map(({ kbdLayoutId }) => kbdLayoutId)).toEqual([2, 3]);
});

test('a group shows its products and sub groups by name, as large as what it was opened from', () => {
  // A colCount of 0 counts as not set, hence 5 columns off mobile.
  const size = buttonSizeOf(keyboard(1, 1, { colCount: 0 }), false);
  expect(size).toEqual({ height: 80, columns: 5, fontSize: null });
  const product = (productId: number, productName: string) => ({
    productId,
    productName,
    productGroupId: 12,
    productTypeId: 0,
  });
  // Ale and the sub group Beers both have number 12, while Soup belongs to group 1 and must stay
  // out.
  const catalogue = {
    products: { 5: product(5, 'tea'), 12: product(12, 'Ale'), 13: { ...product(13, 'Soup'), productGroupId: 1 } },
    productGroups: [{ productGid: 12, productGroupName: 'Beers', masterGid: 12 }],
  };
  const level = openGroup(button(1, 1, 1), { keyboard: keyboard(1, 1), size }, catalogue);
  expect(level).toMatchObject({ label: 'Drinks', color: '#2196f3', size });
  const shown = getShownButtons(1, level, loaded);
  expect(shown.map(({ displayText }) => displayText)).toEqual(['Ale', 'Beers', 'tea']);
  expect(new Set(shown.map(buttonKeyOf)).size).toBe(3);
});

test('a sub panel has a size of its own, and may be gone', () => {
  const opener = { ...button(1, 1, 1), buttonKind: KeyboardButtonKind.subPanel, objectId: 50 };
  // The panel's own 3 columns win over the 4 of a mobile, and its name over the button's 'Drinks'.
  const level = openSubPanel(opener, loaded.subPanels, true);
  expect(level).toMatchObject({ label: 'Wines', size: { height: 80, columns: 3 } });
  expect(ids(getShownButtons(1, level ?? undefined, loaded))).toEqual([7, 8]);
  expect(openSubPanel({ ...opener, objectId: 51 }, loaded.subPanels, true)).toBeNull();
});

// The calmer colour hangs on the exact spelling, so capitals leave it as it is. In the pink scheme
// green falls from 32 to 0 and stops there, while red and blue stay.
test.each([
  ['a strong colour is shown calmer', '#2196f3', 'light', '#D4EDFF'],
  ['only as the back office writes it', '#2196F3', 'light', '#2196F3'],
  ['darker in the dark theme', '#ffffff', 'dark', '#d9d9d9'],
  ['less green in the pink one, down to none', '#102030', 'pink', '#100030'],
  ['no colour', null, 'light', null],
])('%s', (_name, backgroundColor, scheme, color) => {
  expect(getButtonColors({ ...button(1, 1, 1), backgroundColor }, { scheme, dark: false }).color).toBe(color);
});

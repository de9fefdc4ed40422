/*
 * Holds the keyboards, sub panels and their buttons, and merges each load into what is already
 * stored. Keyboards and buttons are sorted on the way in, whereas sub panels are merged without
 * sorting. Where nothing has changed the helpers hand back the stored list itself, so that
 * comparing references is enough to see a change.
 */
import { dequal } from 'dequal/lite';
import { removeKeysFromDataArray } from '@/core/data/keyedLists';
import { createReducer, withFields } from '@/core/store/reducer';
import { deleteData, mergeUpdatedData, sortBy, sortBySortOrder } from '@/core/utils/lists';
import type { FunctionPanelButton, KeyboardsState } from './types';

/**
 * Both resets return this very object, so it must not be mutated.
 */
const initial: KeyboardsState = {
  keyboards: [],
  keyboardLayouts: [],
  subPanels: [],
  subPanelButtons: {},
  posFunctionPanelButtons: [],
  waiterFunctionPanelButtons: [],
};

/** In the back office's order, also when the first answer comes out of it. */
function mergeInOrder<T extends { sortOrder: number }>(
  changed: readonly T[],
  stored: readonly T[] | undefined,
  keyField: keyof T,
): T[] {
  // Sorting by key first settles ties, provided the second sort leaves equal entries in place: ids
  // 3, 1, 2 with sortOrder 2, 1, 1 end as 1, 2, 3.
  const merged = mergeUpdatedData(changed, stored, keyField);
  return merged === stored ? merged : sortBySortOrder(sortBy(merged, keyField));
}

function mergeButtons(changed: KeyboardsState['subPanelButtons'], stored: KeyboardsState['subPanelButtons']) {
  const panels = Object.entries(changed);
  if (panels.length === 0) return stored;
  // Just the panels in the answer are merged; the spread below keeps the others. A panel seen for
  // the first time has no stored list, which is why `stored` may be undefined in the merge.
  const merged = panels.map(([panel, buttons]) => [panel, mergeInOrder(buttons, stored[panel], 'buttonId')]);
  return { ...stored, ...Object.fromEntries(merged) };
}

/** The function panel is built anew after each load of data, mostly to the same buttons. */
const keepIfEqual = (stored: FunctionPanelButton[], buttons: FunctionPanelButton[]): FunctionPanelButton[] => {
  // Sorted before comparing, as the stored list is sorted too; otherwise the same buttons in
  // another order would count as a change.
  const sorted = sortBySortOrder(buttons);
  return dequal(stored, sorted) ? stored : sorted;
};

export const keyboardsReducer = createReducer<KeyboardsState>(initial, {
  SET_POS_FUNCTION_PANEL_BUTTONS: (state, { buttons }) =>
    withFields(state, { posFunctionPanelButtons: keepIfEqual(state.posFunctionPanelButtons, buttons) }),
  SET_WAITER_FUNCTION_PANEL_BUTTONS: (state, { buttons }) =>
    withFields(state, { waiterFunctionPanelButtons: keepIfEqual(state.waiterFunctionPanelButtons, buttons) }),
  LOAD_KEYBOARDS_SUCCESS: (state, { data }) =>
    withFields(state, { keyboards: mergeInOrder(data, state.keyboards, 'kbdLayoutId') }),
  LOAD_LAYOUTS_SUCCESS: (state, { data }) =>
    withFields(state, { keyboardLayouts: mergeInOrder(data, state.keyboardLayouts, 'buttonId') }),
  'Keyboards/LOAD_SUB_PANELS_SUCCESS': (state, { panels }) =>
    withFields(state, { subPanels: mergeUpdatedData(panels, state.subPanels, 'kbdLayoutId') }),
  'Keyboards/LOAD_SUB_PANEL_BUTTONS_SUCCESS': (state, { buttons }) =>
    withFields(state, { subPanelButtons: mergeButtons(buttons, state.subPanelButtons) }),

  'DELETE/Keyboards': (state, { data }) =>
    withFields(state, { keyboards: deleteData(state.keyboards, data ?? [], 'rowId') }),
  'DELETE/Panels': (state, { data }) =>
    withFields(state, { subPanels: deleteData(state.subPanels, data ?? [], 'kbdLayoutId') }),
  'DELETE/KeyboardLayouts': (state, { data }) =>
    withFields(state, {
      keyboardLayouts: deleteData(state.keyboardLayouts, data ?? [], 'buttonId'),
      subPanelButtons: removeKeysFromDataArray(state.subPanelButtons, data ?? [], 'buttonId'),
    }),
  // The function panel buttons go as well, and stay empty until they are set again.
  RELOAD_FULL_DATA: () => initial,
  WIPE_products: () => initial,
});

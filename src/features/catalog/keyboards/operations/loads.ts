/*
 * Builds the loads for keyboards, layouts, sub panels and their buttons. Each joins an endpoint, a
 * reader for the rows and the action that carries them to the store. Keyboards and layouts also go
 * through announcedLoad with request and fail actions; the other two don't.
 */
import { announcedLoad } from '@/core/data/announcedLoad';
import { incrementalLoad } from '@/core/data/incrementalLoad';
import { listOf, listsByKey } from '@/core/data/records';
import type { ThunkAction } from '@/core/store/thunk';
import type { Keyboard, KeyboardButton, SubPanel } from '../types';

type Load = (maxRowVer: number) => ThunkAction<Promise<void>>;

/**
 * Made once with the module; each call then passes its own maxRowVer.
 */
const keyboards = incrementalLoad(
  'Keyboards/Keyboards',
  listOf<Keyboard>({ rowId: 'number', kbdLayoutId: 'number' }),
  (data) => ({
    type: 'LOAD_KEYBOARDS_SUCCESS',
    data,
  }),
);

export const loadKeyboards: Load = (maxRowVer) =>
  announcedLoad('LOAD_KEYBOARDS_REQUEST', 'LOAD_KEYBOARDS_FAIL', (dispatch) => dispatch(keyboards(maxRowVer)));

const buttons = listOf<KeyboardButton>({ buttonId: 'number', displayText: 'string' });

const layouts = incrementalLoad('Keyboards/KeyboardLayouts', buttons, (data) => ({
  type: 'LOAD_LAYOUTS_SUCCESS',
  data,
}));

export const loadKeyboardLayouts: Load = (maxRowVer) =>
  announcedLoad('LOAD_LAYOUTS_REQUEST', 'LOAD_LAYOUTS_FAIL', (dispatch) => dispatch(layouts(maxRowVer)));

export const loadSubPanels = incrementalLoad(
  'Keyboards/SubPanels',
  listOf<SubPanel>({ kbdLayoutId: 'number' }),
  (panels) => ({
    type: 'Keyboards/LOAD_SUB_PANELS_SUCCESS',
    panels,
  }),
);

/**
 * These buttons arrive as lists under keys, so listsByKey reads them instead of the flat reader
 * used for layouts.
 */
export const loadSubPanelButtons = incrementalLoad(
  'Keyboards/SubPanelButtons',
  listsByKey<KeyboardButton>({ buttonId: 'number', displayText: 'string' }),
  (buttons) => ({ type: 'Keyboards/LOAD_SUB_PANEL_BUTTONS_SUCCESS', buttons }),
);

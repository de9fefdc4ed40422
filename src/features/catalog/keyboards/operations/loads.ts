import { announcedLoad } from '@/core/data/announcedLoad';
import { incrementalLoad } from '@/core/data/incrementalLoad';
import type { ThunkAction } from '@/core/store/thunk';
import type { Keyboard, KeyboardButton, KeyboardsState, SubPanel } from '../types';

type Load = (maxRowVer: number) => ThunkAction<Promise<void>>;

const keyboards = incrementalLoad<Keyboard[]>('Keyboards/Keyboards', [], (data) => ({
  type: 'LOAD_KEYBOARDS_SUCCESS',
  data,
}));

export const loadKeyboards: Load = (maxRowVer) =>
  announcedLoad('LOAD_KEYBOARDS_REQUEST', 'LOAD_KEYBOARDS_FAIL', (dispatch) => dispatch(keyboards(maxRowVer)));

const layouts = incrementalLoad<KeyboardButton[]>('Keyboards/KeyboardLayouts', [], (data) => ({
  type: 'LOAD_LAYOUTS_SUCCESS',
  data,
}));

export const loadKeyboardLayouts: Load = (maxRowVer) =>
  announcedLoad('LOAD_LAYOUTS_REQUEST', 'LOAD_LAYOUTS_FAIL', (dispatch) => dispatch(layouts(maxRowVer)));

export const loadSubPanels = incrementalLoad<SubPanel[]>('Keyboards/SubPanels', [], (panels) => ({
  type: 'Keyboards/LOAD_SUB_PANELS_SUCCESS',
  panels,
}));

export const loadSubPanelButtons = incrementalLoad<KeyboardsState['subPanelButtons']>(
  'Keyboards/SubPanelButtons',
  {},
  (buttons) => ({ type: 'Keyboards/LOAD_SUB_PANEL_BUTTONS_SUCCESS', buttons }),
);

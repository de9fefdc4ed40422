/*
 * Serves keyboards, their buttons and sub panels. Keyboards are narrowed to the sale point of the
 * asking cashpoint; the other lists are not filtered here.
 */
import type { Keyboard, KeyboardButton, SubPanel } from '@/features/catalog/keyboards/types';
import type { Call, Routes } from '../call';
import { salepointOf } from '../cashpoints';
import { changed, changedGroups } from '../changes';

export interface OfferedKeyboard extends Keyboard {
  /** The sale points that show it. */
  salepointIds: number[];
}

declare module '../tables' {
  interface TableRows {
    keyboards: OfferedKeyboard;
    keyboardButtons: KeyboardButton;
    subPanels: SubPanel;
    subPanelButtons: KeyboardButton;
  }
}

/**
 * One keyboard can belong to several sale points, so the test is for membership in its list. That
 * list is then removed, which leaves the plain Keyboard shape.
 */
function ownKeyboards(call: Call) {
  const salepointId = salepointOf(call.tables, call.cashpointId);
  return changed('keyboards')(call)
    .filter(({ salepointIds }) => salepointIds.includes(salepointId))
    .map(({ salepointIds: _, ...keyboard }) => keyboard);
}

export const keyboardRoutes: Routes = {
  'GET Keyboards/Keyboards': ownKeyboards,
  'GET Keyboards/KeyboardLayouts': changed('keyboardButtons'),
  'GET Keyboards/SubPanels': changed('subPanels'),
  'GET Keyboards/SubPanelButtons': changedGroups('subPanelButtons', ({ kbdLayoutId }) => kbdLayoutId),
};

import type { Call, Routes } from '../call';
import { salepointOf } from '../cashpoints';
import { changed, changedGroups } from '../changes';

interface Panel {
  kbdLayoutId: number;
  displayText: string;
  buttonHeight?: number;
  colCount?: number;
  fontSize?: number;
}

export interface Keyboard extends Panel {
  rowId: number;
  layoutType: number;
  sortOrder: number;
  backgroundColor?: string;
  /** The sale points that show it. */
  salepointIds: number[];
}

export interface KeyboardButton {
  buttonId: number;
  kbdLayoutId: number;
  buttonKind: number;
  objectId: number;
  displayText: string;
  sortOrder: number;
  btnImage: string | null;
  textColor: string | null;
  backgroundColor: string | null;
}

declare module '../tables' {
  interface TableRows {
    keyboards: Keyboard;
    keyboardButtons: KeyboardButton;
    subPanels: Panel;
    subPanelButtons: KeyboardButton;
  }
}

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

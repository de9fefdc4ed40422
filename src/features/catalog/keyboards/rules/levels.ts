import { KeyboardButtonKind, KeyboardLayoutType } from '@/core/constants/enums';
import { sortBy, sortBySortOrder } from '@/core/utils/lists';
import type { Products } from '../../stateTypes';
import type { ProductGroup } from '../../types';
import type { Keyboard, KeyboardButton, KeyboardsState, SubPanel } from '../types';

/** What was opened on top of a keyboard: a product group or a sub panel, with buttons of its own. */
export interface KeyboardLevel {
  label: string;
  color: string | null;
  id: number;
  isProductGroup: boolean;
  groupButtons: KeyboardButton[];
  size: ButtonSize;
}

export interface ButtonSize {
  height: number;
  columns: number;
  /** Null: as the theme has it. */
  fontSize: number | null;
}

const USUAL_HEIGHT = 80;

export const buttonSizeOf = ({ buttonHeight, colCount, fontSize }: SubPanel, isMobile: boolean): ButtonSize => ({
  height: buttonHeight || USUAL_HEIGHT,
  columns: colCount || (isMobile ? 4 : 5),
  fontSize: fontSize || null,
});

/** The keyboards that sell: each is a tab of the product panel. */
export const getProductKeyboards = (keyboards: readonly Keyboard[]): Keyboard[] =>
  keyboards.filter(({ layoutType }) => layoutType !== KeyboardLayoutType.FunctionPanel);

/** A group's products, those no longer sold too, and its sub groups, all by name. */
function getGroupButtons(
  { objectId, backgroundColor }: KeyboardButton,
  products: Products,
  groups: readonly ProductGroup[],
): KeyboardButton[] {
  const button = (buttonKind: number, id: number, displayText: string) => ({
    buttonKind,
    objectId: id,
    buttonId: id,
    kbdLayoutId: -1,
    displayText,
    btnImage: null,
    textColor: null,
    backgroundColor,
  });
  const buttons = [
    ...Object.values(products)
      .filter(({ productGroupId }) => productGroupId === objectId)
      .map(({ productId, productName }) => button(KeyboardButtonKind.product, productId, productName)),
    ...groups
      .filter(({ masterGid }) => masterGid === objectId)
      .map(({ productGid, productGroupName }) => button(KeyboardButtonKind.group, productGid, productGroupName)),
  ];
  return sortBy(buttons, 'displayText').map((each, sortOrder) => ({ ...each, sortOrder }));
}

/** A group looks as what it was opened from. */
export const openGroup = (
  button: KeyboardButton,
  from: { keyboard: Keyboard; size: ButtonSize },
  catalogue: { products: Products; productGroups: readonly ProductGroup[] },
): KeyboardLevel => ({
  label: button.displayText,
  color: button.backgroundColor || from.keyboard.backgroundColor || null,
  id: button.objectId,
  isProductGroup: true,
  groupButtons: getGroupButtons(button, catalogue.products, catalogue.productGroups),
  size: from.size,
});

/** Nothing when the back office has taken the panel away but not its button. */
export function openSubPanel(
  button: KeyboardButton,
  subPanels: readonly SubPanel[],
  isMobile: boolean,
): KeyboardLevel | null {
  const panel = subPanels.find(({ kbdLayoutId }) => kbdLayoutId === button.objectId);
  if (!panel) return null;
  return {
    label: panel.displayText || button.displayText || '',
    color: button.backgroundColor || null,
    id: panel.kbdLayoutId,
    isProductGroup: false,
    groupButtons: [],
    size: buttonSizeOf(panel, isMobile),
  };
}

/** What the grid shows: the keyboard itself, or the level on top of it. */
export function getShownButtons(
  keyboardId: number,
  level: KeyboardLevel | undefined,
  { keyboardLayouts, subPanelButtons }: Pick<KeyboardsState, 'keyboardLayouts' | 'subPanelButtons'>,
): readonly KeyboardButton[] {
  if (!level) return sortBySortOrder(keyboardLayouts.filter(({ kbdLayoutId }) => kbdLayoutId === keyboardId));
  return level.isProductGroup ? level.groupButtons : (subPanelButtons[level.id] ?? []);
}

/** A product and a group may have the same number. */
export const buttonKeyOf = ({ buttonKind, buttonId }: KeyboardButton): string => `${buttonKind}-${buttonId}`;

/*
 * Lays out the till's keyboards: the panels, their buttons and a lunch sub-panel. Helpers look
 * products and groups up in the menu, so button texts and colours follow it, and kbdLayoutId ties
 * a button to its panel. One counter numbers the buttons of all panels, which makes ids and sort
 * order depend on the order in which the code below runs.
 */
import { KeyboardButtonKind, KeyboardLayoutType } from '@/core/constants/enums';
import type { KeyboardButton } from '@/features/catalog/keyboards/types';
import type { OfferedKeyboard } from '../routes/keyboards';
import { productNamed } from './catalog';
import { DRINKS, FOOD, menu, PANTRY } from './menu';
import { RESTAURANT, SHOP } from './places';
import type { Seed } from './seed';
import { keyed } from './seed';

/**
 * Both the kbdLayoutId of the sub-panel and the objectId of the Lunch button that points to it.
 */
const LUNCH_PANEL = 50;

let buttonId = 1;

/**
 * The new id doubles as sortOrder, so buttons sort in the order they are created, and moving a
 * call moves its button.
 */
function button(kbdLayoutId: number, buttonKind: number, objectId: number, displayText: string, color: string | null) {
  const id = buttonId++;
  return {
    buttonId: id,
    kbdLayoutId,
    buttonKind,
    objectId,
    displayText,
    sortOrder: id,
    btnImage: null,
    textColor: null,
    backgroundColor: color,
  } satisfies KeyboardButton;
}

function productButtons(kbdLayoutId: number, names: string[]): KeyboardButton[] {
  return names.map((name) => {
    const { productId, productGroupId } = productNamed(name);
    // The colour is that of the product's group; a group that isn't in the menu gives null.
    const color = menu.find(({ gid }) => gid === productGroupId)?.color ?? null;
    return button(kbdLayoutId, KeyboardButtonKind.product, productId, name, color);
  });
}

/**
 * Keeps the order of the menu. A group without a master, such as the extras, matches no panel.
 */
const groupButtons = (kbdLayoutId: number, master: number): KeyboardButton[] =>
  menu
    .filter((group) => group.master === master)
    .map(({ gid, name, color }) => button(kbdLayoutId, KeyboardButtonKind.group, gid, name, color));

/** By the numbers that the till gives its functions; 89 and 90 are payment types. */
const FUNCTIONS: [number, string][] = [
  [1, 'New bill'],
  [5, 'Send'],
  [2, 'Temporary bill'],
  [89, 'Cash'],
  [90, 'Card'],
  [4, 'Table'],
  [6, 'Discounts'],
  [7, 'Split'],
  [15, 'Courses'],
  [16, 'Gift card'],
  [12, 'Manager'],
];

/**
 * Spread first in each keyboard, so that Functions can replace layoutType.
 */
const panel = { buttonHeight: 80, colCount: 5, fontSize: 16, layoutType: KeyboardLayoutType.ProductPanel };

/**
 * The buttons below refer to these kbdLayoutIds by plain number, so renumbering a panel means
 * changing its buttons too.
 */
const keyboards: OfferedKeyboard[] = [
  { ...panel, kbdLayoutId: 1, rowId: 1, displayText: 'Favourites', sortOrder: 1, salepointIds: [RESTAURANT] },
  { ...panel, kbdLayoutId: 2, rowId: 2, displayText: 'Food', sortOrder: 2, salepointIds: [RESTAURANT] },
  { ...panel, kbdLayoutId: 3, rowId: 3, displayText: 'Drinks', sortOrder: 3, salepointIds: [RESTAURANT] },
  { ...panel, kbdLayoutId: 4, rowId: 4, displayText: 'Pantry', sortOrder: 4, salepointIds: [RESTAURANT, SHOP] },
  {
    ...panel,
    kbdLayoutId: 9,
    rowId: 9,
    displayText: 'Functions',
    sortOrder: 9,
    layoutType: KeyboardLayoutType.FunctionPanel,
    salepointIds: [RESTAURANT, SHOP],
  },
];

/**
 * The elements are evaluated from top to bottom: the fifteen favourites take ids 1 to 15, Lunch
 * takes 16 and the nine food groups take 17 to 25.
 */
const keyboardButtons: KeyboardButton[] = [
  ...productButtons(1, [
    'House lager 0.5 l',
    'House white 12 cl',
    'House red 12 cl',
    'Sparkling water 0.5 l',
    'Cola',
    'Cappuccino',
    'Espresso',
    'Harbour burger',
    'Caesar salad with chicken',
    'Creamy salmon soup',
    'Grilled sirloin 200 g',
    'Pan-fried pike-perch',
    'Margherita',
    'French fries',
    'Crème brûlée',
  ]),
  button(1, KeyboardButtonKind.subPanel, LUNCH_PANEL, 'Lunch', '#c6dba0'),
  ...groupButtons(2, FOOD),
  ...groupButtons(3, DRINKS),
  ...groupButtons(4, PANTRY),
  ...productButtons(4, ['Sourdough loaf', 'Croissant', 'Cardamom bun', 'Filter coffee']),
  ...FUNCTIONS.map(([id, text]) => button(9, KeyboardButtonKind.function, id, text, null)),
];

/**
 * The sub-panel and its buttons have tables of their own. Its buttons are created last, so their
 * ids go on after those of `keyboardButtons`.
 */
export const keyboardSeed: Seed = {
  keyboards: keyed(keyboards, ({ rowId }) => rowId),
  keyboardButtons: keyed(keyboardButtons, (each) => each.buttonId),
  subPanels: [[LUNCH_PANEL, { kbdLayoutId: LUNCH_PANEL, displayText: 'Lunch', buttonHeight: 90, colCount: 4 }]],
  subPanelButtons: keyed(
    productButtons(LUNCH_PANEL, [
      'Lunch of the day',
      'Vegetarian lunch',
      'Soup lunch',
      'Salad lunch',
      'Lunch coffee',
      'Still water 0.5 l',
    ]),
    (each) => each.buttonId,
  ),
};

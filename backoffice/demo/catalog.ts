/*
 * Turns the menu's text into the demo's products and derives from them the barcodes, modifiers,
 * attributes and printers that refer to them. All of it runs once, while the module loads, and the
 * order of the constants matters: the parsed menu comes first, then the lookup by name, then
 * whatever asks for a product by name. Product ids come from a position in the menu, so other code
 * finds them through productNamed instead of writing numbers. The result leaves as catalogSeed,
 * with a key for each row, and as pricedProducts, which still has the prices.
 */
import { ModifierType, ProductTypeId } from '@/core/constants/enums';
import type { ModifierGroup, ModifierItem, Product } from '@/features/catalog/types';
import type { MenuGroup } from './menu';
import { DEPOSITS, EXTRAS, masterGroups, menu } from './menu';
import type { Seed } from './seed';
import { keyed } from './seed';

export interface PricedProduct extends Product {
  /**
   * Kept beside the product for code that needs prices; catalogSeed takes it off before the rows
   * go into the products table.
   */
  price: number;
}

/**
 * Keyed by the full name in the menu. A product that is not listed gets an empty abbrev.
 */
const SHORT_NAMES: Record<string, string> = {
  Cappuccino: 'Capp.',
  'Grilled sirloin 200 g': 'Sirloin',
  'Ribeye 300 g': 'Ribeye',
  'House lager 0.3 l': 'Lager small',
  'House lager 0.5 l': 'Lager large',
};

/** What waiters are asked for. */
const INFOS: Record<string, Pick<Product, 'info' | 'info1'>> = {
  'Harbour burger': {
    info: 'Allergens: gluten, egg, mustard, sesame',
    info1:
      'Beef from the farm behind the harbour, minced every morning and fried on both sides until it is just pink inside. The bun is baked by the bakery on Quay Street, and the pickles are our own.',
  },
  'Creamy salmon soup': { info: 'Allergens: fish, milk, celery' },
};

/**
 * Outside the ids that productsOf counts from the menu. These two products join pricedProducts
 * later, so productNamed does not find them and other code must use the constants.
 */
export const SERVICE_PRODUCT = 9900;
export const PREPAYMENT_PRODUCT = 9901;

/** What stands on a bill without being sold. */
const onPaperOnly = (productId: number, productName: string, vat: number): PricedProduct => ({
  productId,
  productName,
  abbrev: '',
  productGroupId: EXTRAS,
  productNumber: `0${productId}`,
  isActive: true,
  mainUnit: 'pcs',
  productTypeId: ProductTypeId.ServiceProduct,
  vat,
  price: 0,
});

/**
 * Both gift cards with a fixed value share voucherId 1, the brewery ticket has 2, and the paper
 * gift card has none.
 */
const numbered = { productTypeId: ProductTypeId.GiftCard, voucherId: 1 };

/** What is paid now and used later. */
const PAID_IN_ADVANCE: Record<string, Partial<Product>> = {
  'Gift card 25': numbered,
  'Gift card 50': numbered,
  'Paper gift card': { productTypeId: ProductTypeId.GiftCard },
  'Brewery tour ticket': { productTypeId: ProductTypeId.GiftCard, voucherId: 2 },
  'Ten sauna visits': { productTypeId: ProductTypeId.ServiceProduct },
  'A month of sauna': { productTypeId: ProductTypeId.ServiceProduct, days: 30 },
};

/**
 * Reads one group's goods, which are separated by semicolons, each a name followed by its price. A
 * semicolon at the end would add a product without a name at price 0.
 */
function productsOf(group: MenuGroup): PricedProduct[] {
  return group.goods.split(';').map((text, index) => {
    // The greedy name takes all up to the last number, so "House lager 0.3 l 4.50" gives the name
    // "House lager 0.3 l" and the price 4.50. The s flag lets a name run over a line break.
    const [, productName = '', price = ''] = /^\s*(.+) ([\d.]+)\s*$/s.exec(text) ?? [];
    // The third product of group 13 gets 1303, and the number 01303. A new product belongs at the
    // end of its group, or the ids after it shift. The 101st product of a group would take the
    // first id of the next gid.
    const productId = group.gid * 100 + index + 1;
    // The lookups use the name as matched, before its whitespace is collapsed, so a name in those
    // tables must stand in the menu with single spaces. PAID_IN_ADVANCE is spread last so that its
    // productTypeId replaces the one chosen here.
    return {
      productId,
      productName: productName.replace(/\s+/g, ' '),
      abbrev: SHORT_NAMES[productName] ?? '',
      productGroupId: group.gid,
      productNumber: String(productId).padStart(5, '0'),
      isActive: true,
      mainUnit: group.unit ?? 'pcs',
      productTypeId: group.gid === DEPOSITS ? ProductTypeId.Tare : ProductTypeId.NormalProduct,
      vat: group.vat,
      price: Number(price),
      ...INFOS[productName],
      ...PAID_IN_ADVANCE[productName],
    };
  });
}

/**
 * Built before pricedProducts because the deposit that bottles refer to has to be found by name
 * first.
 */
const plain = menu.flatMap(productsOf);

/**
 * Throws while the module loads, so a name that was changed in the menu but not here stops the
 * start instead of leaving a reference to nothing. The result comes from the parsed menu and lacks
 * the deposit and barcode that pricedProducts adds.
 */
export function productNamed(name: string): PricedProduct {
  const product = plain.find(({ productName }) => productName === name);
  if (!product) throw new Error(`The demo sells no "${name}"`);
  return product;
}

const bottleDeposit = productNamed('Bottle deposit').productId;

/**
 * A condition that is false spreads nothing, so those fields are absent rather than undefined. The
 * name alone decides on the deposit: it has to begin with "Bottled " and the space.
 */
export const pricedProducts: PricedProduct[] = [
  ...plain.map((product) => ({
    ...product,
    ...(product.productName.startsWith('Bottled ') && { productTareId: bottleDeposit, productTareQty: 1 }),
    ...(isInShop(product) && { defaultBarcode: barcodeOf(product.productId) }),
  })),
  onPaperOnly(SERVICE_PRODUCT, 'Service charge', 25.5),
  onPaperOnly(PREPAYMENT_PRODUCT, 'Paid in advance', 13.5),
];

/**
 * Goods sold by the kilogram get no barcode here; they get the scale attributes further down.
 */
function isInShop({ productGroupId, mainUnit }: Product): boolean {
  return productGroupId >= 30 && productGroupId < EXTRAS && mainUnit !== 'kg';
}

/** An EAN-13 of the number range that shops may use among themselves. */
export function barcodeOf(number: number): string {
  // Two digits of prefix and ten of number make the twelve that the check digit needs. A number of
  // more than ten digits would make the code too long.
  const digits = `29${String(number).padStart(10, '0')}`;
  // The weights 1 and 3 alternate from the left. For 900001 the digits are 290000900001 and the
  // sum is 2 + 27 + 9 + 3 = 41, so the check digit is 9.
  const sum = [...digits].reduce((total, digit, index) => total + Number(digit) * (index % 2 === 0 ? 1 : 3), 0);
  // The outer remainder turns 10 into 0 when the sum is a multiple of ten.
  return `${digits}${(10 - (sum % 10)) % 10}`;
}

const lager = productNamed('Bottled house lager');
/**
 * One product may have several codes. The last entry is a pack: scanning it means six bottles of
 * the same lager, under a number that is not a product id.
 */
const barcodes = [
  ...pricedProducts.flatMap(({ productId, defaultBarcode }) =>
    defaultBarcode ? [{ uniqueText: defaultBarcode, productId, quantity: 1 }] : [],
  ),
  { uniqueText: barcodeOf(900001), productId: lager.productId, quantity: 6 },
];

/**
 * Shared by dishes and notes, so that row ids are unique across all modifier groups. They follow
 * the order of evaluation: the first group takes 1 to 4, the second 5 to 8. A row put in between
 * shifts the later ones.
 */
let itemId = 1;

/**
 * Rows that stand for a product of the menu, whereas notes makes rows of text with productId null.
 */
const dishes = (modifierId: number, names: string[]): ModifierItem[] =>
  names.map((name, index) => {
    const { productId } = productNamed(name);
    return { id: itemId++, modifierId, productId, sortOrder: index + 1 };
  });

const notes = (modifierId: number, texts: string[]): ModifierItem[] =>
  texts.map((noteText, index) => ({ id: itemId++, modifierId, noteText, productId: null, sortOrder: index + 1 }));

const extras = { type: ModifierType.extras, salePriceGid: 1, useMainProdPriceList: false, mealCourse: null };
const note = { type: ModifierType.note, salePriceGid: null, mealCourse: null };

/**
 * Each group states its id twice, as id and as the first argument of dishes or notes. Both must
 * agree, or the rows point to another group. The shared defaults are spread first, so a group's
 * own fields win.
 */
const modifiers: ModifierGroup[] = [
  {
    ...note,
    id: 1,
    groupName: 'How would you like it?',
    multiSelect: false,
    autoPopup: true,
    allowManualInsert: false,
    selectionOrder: 1,
    modifierRows: notes(1, ['Rare', 'Medium rare', 'Medium', 'Well done']),
  },
  {
    ...extras,
    id: 2,
    groupName: 'Side dish',
    headerText: 'Choose one',
    multiSelect: true,
    minLimit: 1,
    maxLimit: 1,
    autoPopup: true,
    hideFreeItemsFromReceipt: true,
    selectionOrder: 2,
    modifierRows: dishes(2, [
      'Fries on the side',
      'Salad on the side',
      'Mash on the side',
      'Sweet potato fries on the side',
    ]),
  },
  {
    ...extras,
    id: 3,
    groupName: 'Extras',
    multiSelect: true,
    autoPopup: false,
    selectionOrder: 3,
    modifierRows: dishes(3, ['Extra cheese', 'Bacon', 'Fried egg', 'Avocado', 'Jalapeños', 'Gluten-free bun']),
  },
  {
    ...extras,
    id: 4,
    groupName: 'Sauce',
    multiSelect: true,
    autoPopup: false,
    selectionOrder: 4,
    modifierRows: dishes(4, ['Béarnaise', 'Pepper sauce', 'Aioli']),
  },
  {
    ...extras,
    id: 5,
    groupName: 'With your coffee',
    multiSelect: true,
    autoPopup: false,
    selectionOrder: 3,
    modifierRows: dishes(5, ['Oat milk', 'Extra shot', 'Whipped cream']),
  },
  {
    ...note,
    id: 6,
    groupName: 'Allergies',
    multiSelect: true,
    autoPopup: false,
    allowManualInsert: true,
    selectionOrder: 9,
    modifierRows: notes(6, ['No gluten', 'No lactose', 'No nuts', 'No shellfish']),
  },
  {
    ...extras,
    id: 7,
    groupName: 'On the tour',
    multiSelect: true,
    maxLimit: 1,
    autoPopup: false,
    selectionOrder: 1,
    modifierRows: dishes(7, ['House lager 0.3 l']),
  },
];

/**
 * From a product group to modifier ids: a product of group 13 is tied to modifiers 2, 3 and 4.
 */
const MODIFIERS_BY_GROUP: Record<number, number[]> = { 13: [2, 3, 4], 14: [3], 20: [5] };
const STEAKS = ['Grilled sirloin 200 g', 'Ribeye 300 g'];

/**
 * Here uniqueid2 is the modifier's id. The seed keys a row by the pair, such as "6-null" for the
 * allergies, which are tied to no single product.
 */
const modifierRelations = [
  ...pricedProducts.flatMap(({ productId, productGroupId }) =>
    (MODIFIERS_BY_GROUP[productGroupId] ?? []).map((uniqueid2) => ({ uniqueid2, productid: productId })),
  ),
  ...STEAKS.flatMap((name) => [1, 2, 4].map((uniqueid2) => ({ uniqueid2, productid: productNamed(name).productId }))),
  { uniqueid2: 6, productid: null },
  { uniqueid2: 7, productid: productNamed('Brewery tour ticket').productId },
];

/** What coffee and buns earn in points, and cost in them. */
const POINTS: Record<string, [earned: number, cost: number]> = {
  Espresso: [5, 40],
  Cappuccino: [10, 60],
  'Cardamom bun': [5, 50],
};

/**
 * Two rows for a product, with different attributeIds because the seed's key is attributeId and
 * productId together. An espresso gets 5 for collect and 40 for cost.
 */
const pointAttributes = Object.entries(POINTS).flatMap(([name, [earned, cost]]) => {
  const { productId } = productNamed(name);
  return [
    { attributeId: 3, attributeCode: 'product_bonuspoint_collect', productId, intValue: earned },
    { attributeId: 4, attributeCode: 'product_bonuspoint_cost', productId, intValue: cost },
  ];
});

/** Gift cards that can go to a guest's phone. */
const passAttributes = ['Gift card 25', 'Gift card 50'].map((name) => {
  return { attributeId: 5, attributeCode: 'gc_pass_template_id', productId: productNamed(name).productId, intValue: 3 };
});

const cheeseBox = 1;
/**
 * Group 31 also gets a tare, whose intValue is the tareId of the cheese box in tareOptions.
 */
const scaleAttributes = pricedProducts
  .filter(({ mainUnit }) => mainUnit === 'kg')
  .flatMap(({ productId, productGroupId }) => [
    { attributeId: 1, attributeCode: 'product_scale_automation', productId, booleanValue: true },
    ...(productGroupId === 31
      ? [{ attributeId: 2, attributeCode: 'product_scale_tare', productId, intValue: cheeseBox }]
      : []),
  ]);

/**
 * Tables as pairs of key and row, as tareOptions shows written out. The printer rows use the gid
 * as rowId, which allows one printer for each group; a group without a printer gets no row.
 */
export const catalogSeed: Seed = {
  products: keyed(
    pricedProducts.map(({ price: _, ...product }) => product),
    ({ productId }) => productId,
  ),
  productGroups: keyed(
    [
      ...masterGroups,
      ...menu.map(({ gid, name, master = null }) => ({ productGid: gid, productGroupName: name, masterGid: master })),
    ],
    ({ productGid }) => productGid,
  ),
  productGroupPrinters: keyed(
    menu.flatMap(({ gid, printer }) =>
      printer ? [{ rowId: gid, productGroupId: gid, kitchenPrinterId: printer }] : [],
    ),
    ({ rowId }) => rowId,
  ),
  modifiers: keyed(modifiers, ({ id }) => id),
  modifierRelations: keyed(modifierRelations, ({ uniqueid2, productid }) => `${uniqueid2}-${productid}`),
  barcodes: keyed(barcodes, ({ uniqueText }) => uniqueText),
  productAttributes: keyed(
    [...scaleAttributes, ...pointAttributes, ...passAttributes],
    ({ attributeId, productId }) => `${attributeId}-${productId}`,
  ),
  tareOptions: [
    [cheeseBox, { tareId: cheeseBox, tareName: 'Cheese box', weight: 0.012, translations: { fi: 'Juustorasia' } }],
  ],
  bonusPointsPromotions: [],
  quantityLimits: [],
};

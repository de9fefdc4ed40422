export interface Product {
  productId: number;
  /** As the screens show it: the short name where the shop wants that. */
  productName: string;
  /** As the back office sent it. */
  productOriginalName?: string;
  abbrev?: string | null;
  productGroupId: number;
  productNumber?: string;
  isActive?: boolean;
  mainUnit?: string;
  measureUnit?: string | null;
  /** The name in the shop's second language. */
  productName1?: string | null;
  productTypeId: number;
  vat?: number | null;
  isService?: boolean;
  productTareId?: number | null;
  productTareQty?: number | null;
  askModifiersOnAdd?: boolean;
  defaultBarcode?: string | null;
  info?: string | null;
  info1?: string | null;
  info2?: string | null;
  disableServiceTax?: boolean;
  voucherId?: number | null;
  /** How long a service card holds that is sold by the day. */
  days?: number | null;
}

export interface ProductGroup {
  productGid: number;
  productGroupName: string;
  masterGid?: number | null;
  /** What the hotel's books call it. */
  hotellinxCode?: string | null;
}

export interface ProductPrinter {
  rowId: number;
  productGroupId: number;
  kitchenPrinterId: number;
}

export interface Barcode {
  uniqueText: string;
  productId: number;
  /** How many of the product one scan sells. */
  quantity: number;
}

/** The barcodes by their text, on shelves: rules/barcodeShelves knows where each lies. */
export type BarcodeShelves = Readonly<Record<string, Readonly<Record<string, Barcode>>>>;

/** A container that is weighed along with what lies in it. */
export interface TareOption {
  tareId: number;
  tareName: string;
  /** In kilograms. */
  weight: number;
  /** Names by language code. */
  translations?: Record<string, string> | null;
}

export interface ProductAttribute {
  attributeId: number;
  attributeCode: string;
  intValue?: number | null;
  booleanValue?: boolean | null;
}

/** By product id. */
export type ProductAttributes = Readonly<Record<string, readonly ProductAttribute[]>>;

/** What a product earns and costs in bonus points for the time of an offer. */
export interface BonusPointsPromotion {
  pointsEarned?: number | null;
  pointsCost?: number | null;
}

export type BonusPointsPromotions = Readonly<Record<number, BonusPointsPromotion>>;

/** What a gift card of the shop is like. */
export interface Voucher {
  voucherId: number;
  /** 0 when the cashier types or scans the number of each card that is sold. */
  codeCreation?: number | null;
  codePrefix?: string | null;
  /** 1 for the receipt printer; others print elsewhere. */
  printerType?: number | null;
}

/** How many of a product may still be sold, on all cashpoints together. */
export interface QuantityLimit {
  productId: number;
  availableQuantity: number;
  productName: string;
}

/** One choice of a modifier group: a side dish (a product) or a wish (a text). */
export interface ModifierItem {
  id: number;
  modifierId: number;
  sortOrder?: number;
  productId?: number | null;
  productName?: string;
  mainUnit?: string;
  noteText?: string | null;
  price?: number;
  salePriceGid?: number | null;
  vat?: number;
  mealCourse?: number | null;
}

export interface ChosenModifier extends ModifierItem {
  quantity: number | null;
}

/** The chosen items by group id. */
export type SelectedModifiers = Record<number, ChosenModifier[]>;

export interface ModifierGroup {
  id: number;
  type: number;
  groupName: string;
  headerText?: string | null;
  multiSelect?: boolean;
  minLimit?: number | null;
  maxLimit?: number | null;
  autoPopup?: boolean;
  defaultItemId?: number | null;
  allowManualInsert?: boolean;
  modifierRows: ModifierItem[];
  salePriceGid?: number | null;
  useMainProdPriceList?: boolean;
  mealCourse?: number | null;
  selectionOrder?: number;
  hideFreeItemsFromReceipt?: boolean;
  /** The items on offer, with names and prices. */
  data?: ModifierItem[];
}

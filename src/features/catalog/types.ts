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
  productTypeId: number;
  vat?: number | null;
  productTareId?: number | null;
  productTareQty?: number | null;
  askModifiersOnAdd?: boolean;
  defaultBarcode?: string | null;
  info?: string | null;
  info1?: string | null;
  info2?: string | null;
  disableServiceTax?: boolean;
  voucherId?: number | null;
}

export interface ProductGroup {
  productGid: number;
  productGroupName: string;
  masterGid?: number | null;
}

export interface ProductPrinter {
  rowId: number;
  productGroupId: number;
  kitchenPrinterId: number;
}

export interface Barcode {
  uniqueText: string;
  productId: number;
  quantity: number;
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

/** The action that takes a table's deleted rows out of the till, by the back office's name of the table. */
const DELETED_DATA_ACTIONS = {
  POS_KeyboardButtons: 'DELETE/KeyboardLayouts',
  POSKeyboardCashpoint: 'DELETE/Keyboards',
  POS_Keyboard: 'DELETE/Panels',
  Product: 'DELETE/Products',
  VxUser: 'DELETE/VXUser',
  InvoiceFeature: 'DELETE/InvoiceFeature',
  SpecialWish: 'DELETE/SpecialWish',
  Tables: 'DELETE/Tables',
  UserGroup: 'DELETE/UserGroup',
  Discount: 'DELETE/Discounts',
  BonusLevel: 'DELETE/BonusLevels',
  Clientcard: 'DELETE/ClientCards',
  ProductDiscount: 'DELETE/ProductDiscounts',
  ProductGroup: 'DELETE/ProductGroups',
  ProductGroupPrinters: 'DELETE/ProductPrinters',
  PaymentType: 'DELETE/PaymentType',
  KitchenPrinterNet: 'DELETE/KitchenPrinterNet',
  Device: 'DELETE/Devices',
  Barcode: 'DELETE/Barcodes',
  productModifierProducts: 'DELETE/productModifierProducts',
  productModifierSalepoints: 'DELETE/productModifierSalepoints',
  ProductModifierHeader: 'DELETE/ProductModifierHeader',
  DineMode: 'DELETE/DineModes',
  CountryList: 'DELETE_COUNTRIES',
  MediaInPOS: 'Config/REMOVE_AD_DATA',
  TableImage: 'DELETE/TableMedia',
  TablesOnPlan: 'DELETE/TablesOnPlan',
  TablePlans: 'DELETE/TablePlans',
  Attributes: 'DELETE/ProductAttributes',
  Voucher: 'DELETE/Vouchers',
  DiscountCodeRuleProduct: 'DELETE/DiscountCodeRuleProducts',
  DiscountCodeRuleSalepoint: 'DELETE/DiscountCodeRuleSalepoints',
  DiscountCodeRule: 'DELETE/DiscountCodeRule',
  Hotel: 'DELETE/Hotel',
  BonusPointsPromotion: 'DELETE/BonusPointsPromotion',
} as const;

/** Rows that the back office has deleted: by their ids, or by their keys where they have no id of their own. */
export interface DeletedRows {
  data?: readonly (number | string)[] | null;
  keys?: readonly unknown[] | null;
}

type DeleteAction = (typeof DELETED_DATA_ACTIONS)[keyof typeof DELETED_DATA_ACTIONS];

declare module '@/core/store/actions' {
  interface Actions extends Record<DeleteAction, DeletedRows> {
    WRONG_DELETED_DATA_KEY: DeletedRows;
    /** Everything that the back office can send again goes; what was sold here stays. */
    RELOAD_FULL_DATA: object;
  }
}

export interface DeletedDataEntry {
  tableName?: string;
  ids?: DeletedRows['data'];
  keys?: DeletedRows['keys'];
}

const typeOf = (tableName: string): DeleteAction | 'WRONG_DELETED_DATA_KEY' =>
  Object.hasOwn(DELETED_DATA_ACTIONS, tableName)
    ? DELETED_DATA_ACTIONS[tableName as keyof typeof DELETED_DATA_ACTIONS]
    : 'WRONG_DELETED_DATA_KEY';

/** In the order of the back office's answer; entries that name no rows are left out. */
export const deleteActionsOf = (entries: readonly DeletedDataEntry[] | null | undefined) =>
  (entries ?? []).flatMap(({ tableName, ids, keys }) =>
    tableName && (ids || keys) ? [{ type: typeOf(tableName), data: ids ?? null, keys: keys ?? null }] : [],
  );

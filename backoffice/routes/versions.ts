import type { Call, Routes } from '../call';
import type { TableName, TableRows } from '../tables';

interface DeletedEntry {
  tableName: string;
  ids: unknown[] | null;
  keys: unknown[] | null;
}

interface Deletions<T extends TableName> {
  /** The table's name in the list of deletions. */
  as: string;
  id?: (row: TableRows[T]) => unknown;
  /** For relations, which have no number of their own. */
  key?: (row: TableRows[T]) => unknown;
}

/** The tables that tills keep a copy of, and how they hear of records that are gone. */
const COPIED: { [T in TableName]?: Deletions<T> } = {
  keyboards: { as: 'POSKeyboardCashpoint', id: ({ rowId }) => rowId },
  keyboardButtons: { as: 'POS_KeyboardButtons', id: ({ buttonId }) => buttonId },
  subPanels: { as: 'POS_Keyboard', id: ({ kbdLayoutId }) => kbdLayoutId },
  subPanelButtons: { as: 'POS_KeyboardButtons', id: ({ buttonId }) => buttonId },
  products: { as: 'Product', id: ({ productId }) => productId },
  productGroups: { as: 'ProductGroup', id: ({ productGid }) => productGid },
  productGroupPrinters: { as: 'ProductGroupPrinters', id: ({ rowId }) => rowId },
  modifiers: { as: 'ProductModifierHeader', id: ({ id }) => id },
  modifierRelations: { as: 'productModifierProducts', key: (row) => row },
  barcodes: { as: 'Barcode', key: ({ uniqueText }) => ({ uniqueText }) },
  productAttributes: { as: 'Attributes', key: ({ attributeId, productId }) => ({ attributeId, productId }) },
  bonusPointsPromotions: { as: 'BonusPointsPromotion', key: ({ productId }) => ({ productId }) },
  discounts: { as: 'Discount', id: ({ discountId }) => discountId },
  productDiscounts: { as: 'ProductDiscount', id: ({ rowId }) => rowId },
  bonusLevels: { as: 'BonusLevel', id: ({ id }) => id },
  discountCodeRules: { as: 'DiscountCodeRule', id: ({ id }) => id },
  discountCodeRuleProducts: { as: 'DiscountCodeRuleProduct', id: ({ rowId }) => rowId },
  discountCodeRuleSalepoints: { as: 'DiscountCodeRuleSalepoint', id: ({ rowId }) => rowId },
  users: { as: 'VxUser', id: ({ vxUserId }) => vxUserId },
  userGroups: { as: 'UserGroup', id: ({ userGroupId }) => userGroupId },
  invoiceFeatures: { as: 'InvoiceFeature', id: ({ featureId }) => featureId },
  specialWishes: { as: 'SpecialWish', id: ({ rowId }) => rowId },
  diningTables: { as: 'Tables', id: ({ tableId }) => tableId },
  tableImages: { as: 'TableImage', id: ({ imageId }) => imageId },
  placements: { as: 'TablesOnPlan', id: ({ id }) => id },
  floorPlans: { as: 'TablePlans', id: ({ planId }) => planId },
  clientCards: { as: 'Clientcard', id: ({ clientCardId }) => clientCardId },
  paymentTypes: { as: 'PaymentType', id: ({ paymentTypeId }) => paymentTypeId },
  kitchenPrinters: { as: 'KitchenPrinterNet', id: ({ rowId }) => rowId },
  devices: { as: 'Device', id: ({ rowId }) => rowId },
  dineModes: { as: 'DineMode', id: ({ dineModeId }) => dineModeId },
  countries: { as: 'CountryList', id: ({ id }) => id },
  vouchers: { as: 'Voucher', id: ({ voucherId }) => voucherId },
  advertisements: { as: 'MediaInPOS', key: ({ relation }) => ({ relationId: relation }) },
  hotels: { as: 'Hotel', id: ({ hotelId }) => hotelId },
};

const copiedTables = Object.keys(COPIED) as TableName[];
/** Tills change these themselves all day: for that nobody is told that there is something new to load. */
const CHANGED_BY_TILLS: readonly TableName[] = ['clientCards', 'devices'];
const changedByOffice = copiedTables.filter((table) => !CHANGED_BY_TILLS.includes(table));

function deletedEntry<T extends TableName>({ tables, since }: Call, table: T): DeletedEntry[] {
  const { as, id, key } = COPIED[table] as Deletions<T>;
  const rows = tables.removedSince(table, since);
  if (rows.length === 0) return [];
  return [{ tableName: as, ids: id ? rows.map(id) : null, keys: key ? rows.map(key) : null }];
}

export const versionRoutes: Routes = {
  'GET MaxRowVer': ({ tables }) => tables.version,
  'GET DeletedData': (call) => copiedTables.flatMap((table) => deletedEntry(call, table)),
  'GET DataUpdate/CheckUpdate': ({ tables, since }) => ({ updateNeeded: tables.versionOf(changedByOffice) > since }),
};

import type {
  Barcode,
  BarcodeShelves,
  BonusPointsPromotions,
  ModifierGroup,
  Product,
  ProductAttributes,
  ProductGroup,
  ProductPrinter,
  QuantityLimit,
  TareOption,
  Voucher,
} from './types';

export type Products = Readonly<Record<number, Product>>;
export type ModifierGroups = Readonly<Record<number, ModifierGroup>>;
/** The modifier groups offered with each product; under `notProductRelated` those offered with every product. */
export type ModifierRelations = Readonly<Record<string, number[]>>;

export interface ProductsState {
  id: number;
  /** The products as earlier versions kept them; the first load takes them over. */
  list: Product[];
  products: Products;
  /** By name, as the screens list them. */
  productIdsInOrder: number[];
  productGroups: ProductGroup[];
  productPrinters: ProductPrinter[];
  fetching: boolean;
  errors: string[];
  modifiers: ModifierGroups;
  productModifierRelations: ModifierRelations;
  tareOptions: TareOption[];
  productAttributes: ProductAttributes;
  bonusPointsPromotions: BonusPointsPromotions;
  vouchers: Voucher[];
  /** The shop wants full names on its screens, not the short ones. */
  useProductFullName: boolean;
  quantityLimits: Readonly<Record<number, QuantityLimit>>;
  quantityLimitsLoading: boolean;
}

export interface BarcodesState {
  list: BarcodeShelves;
}

declare module '@/core/store/actions' {
  interface Actions {
    LOAD_PRODUCTS_REQUEST: object;
    LOAD_PRODUCTS_SUCCESS: { data: Product[] };
    LOAD_PRODUCTS_FAIL: { error: string };
    LOAD_PRODUCT_GROUPS_SUCCESS: { data: ProductGroup[] };
    LOAD_PRODUCT_PRINTERS_SUCCESS: { data: ProductPrinter[] };
    LOAD_PRODUCT_MODIFIERS_SUCCESS: { data: ModifierGroups };
    LOAD_PRODUCT_MODIFIER_RELATIONS_SUCCESS: { data: ModifierRelations };
    LOAD_TARE_OPTIONS_SUCCESS: { tareOptions: TareOption[] };
    LOAD_PRODUCT_ATTRIBUTES: { productAttributes: ProductAttributes };
    LOAD_BONUS_POINTS_PROMOTIONS: { bonusPointsPromotions: BonusPointsPromotions };
    LOAD_BARCODES_SUCCESS: { data: Readonly<Record<string, Barcode>> };
    'Vouchers/LOAD_VOUCHERS': { vouchers: Voucher[] };
    WIPE_products: object;
  }
}

declare module '@/core/store/state' {
  interface RootState {
    products: ProductsState;
    barcodes: BarcodesState;
  }
}

import type { ModifierGroup, Product, SelectedModifiers } from '@/features/catalog/types';
import type { InvoiceRow } from '@/features/invoice/types';

/** What the caller knows already of the row that a product gets. */
export interface PresetRow extends Partial<InvoiceRow> {
  /** Chosen before, so they aren't asked for. */
  modifiers?: InvoiceRow['modifiers'];
}

/** A row once its price is settled; only a price that has to be typed is still missing. */
export interface SettledRow extends Partial<InvoiceRow> {
  priceClass: number;
  vat: number;
}

/** What a product still needs before it can be sold. */
export interface MissingInfo {
  manualPrice?: true;
  quantity?: true;
  modifiers?: readonly ModifierGroup[];
  /** Visits are sold on a client's card; the client is asked for unless the bill has one. */
  serviceCardSale?: { asksClient: boolean };
  askReferenceNo?: true;
}

export interface PricedProduct {
  product: Product;
  quantity: number;
  determinedProps: SettledRow;
  /** For the product's own row, not for its side dishes: a weight. */
  propsSpecificToMasterRowOnly: Partial<InvoiceRow>;
}

/** Asked for in steps, one product at a time. */
export interface ProductExtraInfoRequest extends PricedProduct {
  invoiceNo: number;
  fieldsToShow: MissingInfo;
}

export interface RowAnswers {
  propsSpecificToMasterRowOnly?: Partial<InvoiceRow>;
  selectedModifiers?: SelectedModifiers;
  referenceNo?: string;
}

import { ProductTypeId } from '@/core/constants/enums';
import type { Product } from '@/features/catalog/types';
import { isMainRow } from '@/features/invoice/rules/rows';
import type { InvoiceRow } from '@/features/invoice/types';
import { translate } from '@/translations/translate';
import type { Keywords } from '../layout/keywords';
import { printableText } from '../layout/tokens';

/** Stands for a product that has left the catalogue since it was sold. */
export const GET_UNKNOWN_PRODUCT = (): Pick<
  Product,
  'productName' | 'mainUnit' | 'productNumber' | 'productTypeId'
> => ({
  productName: translate('labels.unknownProductNameLabel'),
  mainUnit: '',
  productNumber: '00000',
  productTypeId: ProductTypeId.NormalProduct,
});

/** Side dishes and deposits stand behind a dash below what they go with. */
export const nameOnRow = (name: string, row: InvoiceRow): string =>
  isMainRow(row) ? printableText(name) : ` — ${printableText(name)}`;

/** What a receipt and a kitchen ticket both print of a product. */
export const productKeywords = (product: Partial<Product>): Keywords => ({
  '{productUnit}': printableText(product.mainUnit),
  '{productNo}': printableText(product.productNumber),
  '{productName1}': printableText(product.productName1),
  '{info}': printableText(product.info),
  '{info1}': printableText(product.info1),
  '{info2}': printableText(product.info2),
});

import { emptyObj } from '@/core/constants/empty';
import type { ProductAttribute, ProductAttributes, TareOption } from '../types';

const GIFT_CARD_PASS_TEMPLATE = 'gc_pass_template_id';
const SCALE_TARE = 'product_scale_tare';

/** What the back office says of a product beside its record; an empty record when it says nothing under that code. */
export const getProdAttribute = (
  attributes: ProductAttributes,
  productId: number,
  attributeCode: string,
): Partial<ProductAttribute> =>
  attributes[productId]?.find((attribute) => attribute.attributeCode === attributeCode) ?? emptyObj;

const positive = (value: number | null | undefined): number | undefined => (value && value > 0 ? value : undefined);

/** The wallet pass that a sold gift card is given out as. */
export const getGiftCardPassTemplateId = (attributes: ProductAttributes, productId: number): number | undefined =>
  positive(getProdAttribute(attributes, productId, GIFT_CARD_PASS_TEMPLATE).intValue);

/** The container that a product is always weighed in. */
export function getProductTare(
  attributes: ProductAttributes,
  tareOptions: readonly TareOption[],
  productId: number,
): TareOption | undefined {
  const tareId = positive(getProdAttribute(attributes, productId, SCALE_TARE).intValue);
  return tareOptions.find((option) => option.tareId === tareId && option.weight > 0);
}

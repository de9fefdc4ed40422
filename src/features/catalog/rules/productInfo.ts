import type { Product } from '../types';

const FIELDS = ['info', 'info1', 'info2'] as const;

export const PRODUCT_INFO_PREVIEW_LENGTH = 160;
export const PRODUCT_INFO_PREVIEW_LENGTH_MOBILE = 80;

export interface ProductInfoField {
  key: (typeof FIELDS)[number];
  value: string;
}

/** What the back office has written of a product; what is no text is left out. */
export const getProductInfoFields = (product: Product | undefined): ProductInfoField[] =>
  FIELDS.flatMap((key) => {
    const text: unknown = product?.[key];
    const value = typeof text === 'string' ? text.trim() : '';
    return value ? { key, value } : [];
  });

/** The beginning of a long text. */
export const getInfoFieldDisplayText = (value: string, isExpanded: boolean, previewLength: number): string =>
  isExpanded || value.length <= previewLength ? value : `${value.slice(0, previewLength)}…`;

/**
 * Labels for searching products by name, barcode or number.
 */
export const productSearch = {
  searchProduct: 'Search products',
  byName: 'By name',
  byBarcode: 'By barcode',
  byNumber: 'By number',
} as const;

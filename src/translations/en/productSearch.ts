export const productSearch = {
  searchProduct: 'Search product',
  byName: 'By name',
  byBarcode: 'By barcode',
  byNumber: 'By number',
} as const;

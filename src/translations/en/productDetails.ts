/**
 * Labels for a product's details and for showing more or less of them.
 */
export const productDetails = {
  title: 'Product details',
  info: 'Info',
  info1: 'Info 1',
  info2: 'Info 2',
  showMore: 'Show more',
  showLess: 'Show less',
} as const;

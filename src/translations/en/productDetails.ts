export const productDetails = {
  title: 'Title',
  info: 'Info',
  info1: 'Info1',
  info2: 'Info2',
  showMore: 'Show more',
  showLess: 'Show less',
} as const;

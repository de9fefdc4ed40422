export const salesPerson = {
  title: 'Title',
  search: 'Search',
  showOtherSalePoints: 'Show other sale points',
  noUsers: 'No users',
} as const;

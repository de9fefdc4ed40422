export const salesPerson = {
  title: 'Salesperson',
  search: 'Search users',
  showOtherSalePoints: 'Show users of other sale points',
  noUsers: 'No users found',
} as const;

export const salesPerson = {
  title: 'Salesperson',
  search: 'Search users',
  showOtherSalePoints: 'Show users from other sale points',
  noUsers: 'No users found',
} as const;

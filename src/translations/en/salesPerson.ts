/**
 * Texts for picking a salesperson, with users from other locations shown on request.
 */
export const salesPerson = {
  title: 'Salesperson',
  search: 'Search users',
  showOtherSalePoints: 'Show users from other locations',
  noUsers: 'No users found',
} as const;

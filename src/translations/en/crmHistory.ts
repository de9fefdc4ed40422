export const crmHistory = {
  thisMonth: 'This month',
  previousMonth: 'Previous month',
  selectPeriod: 'Select period',
  noHistory: 'No history',
  businessClientHistory: 'Business client history',
  topProducts: 'Top products',
  topProductsBusinessClient: 'Top products business client',
} as const;

export const crmHistory = {
  thisMonth: 'This month',
  previousMonth: 'Last month',
  selectPeriod: 'Period',
  notRead: 'The purchases could not be loaded',
  noHistory: 'No purchases in this period',
  businessClientHistory: 'Business history',
  topProducts: 'Top products',
  topProductsBusinessClient: 'Business top products',
} as const;

/**
 * English wording for the purchases of a client or company in a period. A failed load must not
 * read like an empty period.
 */
export const crmHistory = {
  thisMonth: 'This month',
  previousMonth: 'Last month',
  selectPeriod: 'Period',
  notRead: 'The purchases could not be loaded',
  noHistory: 'No purchases in this period',
  businessClientHistory: 'Company purchases',
  topProducts: 'Top products',
  topProductsBusinessClient: 'Company top products',
} as const;

/**
 * Labels for the contact details a business sends to ask for a quote.
 */
export const register = {
  companyName: 'Company name',
  companyType: 'Type of business',
  contactPerson: 'Contact person',
  phoneNumber: 'Phone',
  email: 'Email',
  comments: 'Comments',
  send: 'Send',
  quote: 'Ask for a quote',
} as const;

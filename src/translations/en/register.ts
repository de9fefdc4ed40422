export const register = {
  companyName: 'Company name',
  companyType: 'Company type',
  contactPerson: 'Contact person',
  phoneNumber: 'Phone number',
  email: 'Email',
  comments: 'Comments',
  send: 'Send',
  quote: 'Quote',
} as const;

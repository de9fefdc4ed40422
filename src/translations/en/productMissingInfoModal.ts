export const productMissingInfoModal = {
  price: 'Price',
  serviceCardClientRequired: 'Service card client required',
  referenceNo: 'Reference no',
} as const;

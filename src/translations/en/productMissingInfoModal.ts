/**
 * Names the details a product can still lack: price, service card client or reference number.
 */
export const productMissingInfoModal = {
  price: 'Price',
  serviceCardClientRequired: 'Choose a client for the service card',
  referenceNo: 'Reference number',
} as const;

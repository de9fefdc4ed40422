/**
 * English warning about a product's old 20% VAT rate, with the remedies in order.
 */
export const estVatChange = {
  warning:
    'This product still has the old Estonian VAT rate of 20%. Refresh the data. If this message stays, correct the rate in the back office.',
  mute: 'Hide for now',
} as const;

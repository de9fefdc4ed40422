export const estVatChange = {
  warning:
    'The Estonian VAT rate has been 22% since 01.01.2024, but this POS still uses 20%. Refresh the data. If this message stays, the rate has not been changed in the back office.',
  mute: 'Hide for now',
} as const;

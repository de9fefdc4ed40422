export const estVatChange = {
  warning:
    'The Estonian VAT rate has been 22% since 01.01.2024, but this POS still uses 20%. Refresh the data. If this message stays, change the rate in the back office.',
  mute: 'Hide for now',
} as const;

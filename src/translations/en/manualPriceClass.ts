export const manualPriceClass = {
  selectPriceClass: 'Select price class',
  automaticOption: 'Automatic option',
} as const;

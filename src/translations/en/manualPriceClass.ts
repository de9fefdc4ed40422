/**
 * Labels the choice of a price list, including the automatic option.
 */
export const manualPriceClass = {
  selectPriceClass: 'Choose price list',
  automaticOption: 'Automatic',
} as const;

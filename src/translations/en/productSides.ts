/**
 * Texts for picking side dishes; submit carries the amount, so 3 gives 'Add 3'.
 */
export const productSides = {
  title: 'Side dishes',
  submit: 'Add %{amount}',
  next: 'Next',
  back: 'Back',
  noSides: 'No side dishes',
} as const;

export const productSides = {
  title: 'Title',
  submit: 'Submit %{amount}',
  next: 'Next',
  back: 'Back',
  noSides: 'No sides',
} as const;

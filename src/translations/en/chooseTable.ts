export const chooseTable = {
  chooseTable: 'Choose table',
  customTable: 'Custom table',
  add: 'Add',
  plan: 'Plan',
  list: 'List',
  chooseDineMode: 'Choose dine mode',
  continueWithoutTable: 'Continue without table',
} as const;

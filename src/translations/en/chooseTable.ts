/**
 * English wording for choosing a table from a plan or list, or none.
 */
export const chooseTable = {
  chooseTable: 'Choose table',
  customTable: 'Other table',
  add: 'Add',
  plan: 'Plan',
  list: 'List',
  chooseDineMode: 'Choose dining option',
  continueWithoutTable: 'Continue without table',
} as const;

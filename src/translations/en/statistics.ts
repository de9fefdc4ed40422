export const statistics = {
  title: 'Title',
  clients: 'Clients',
  submit: 'Submit',
  fillStatistics: 'Fill statistics',
  editStatistics: 'Edit statistics',
  chooseAnotherNumber: 'Choose another number',
  personsCount: 'Persons count',
} as const;

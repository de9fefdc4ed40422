/**
 * Texts for filling in statistics and editing them later, such as the number of guests.
 */
export const statistics = {
  title: 'Statistics',
  clients: 'Guests',
  submit: 'Confirm',
  fillStatistics: 'Fill in statistics',
  editStatistics: 'Edit statistics',
  chooseAnotherNumber: 'Other number',
  personsCount: 'Number of guests',
} as const;

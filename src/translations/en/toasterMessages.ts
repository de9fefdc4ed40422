/**
 * Tells whether a row was deleted, and asks for another try if not.
 */
export const toasterMessages = {
  rowDeletedSuccess: 'Row deleted',
  rowDeletedFail: 'The row could not be deleted. Try again.',
} as const;

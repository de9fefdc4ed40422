/**
 * Holds the label that closes a snack bar message.
 */
export const snackBar = {
  dismiss: 'Close',
} as const;

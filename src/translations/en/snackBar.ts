export const snackBar = {
  dismiss: 'Dismiss',
} as const;

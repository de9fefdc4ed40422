/** What the desktop till says in windows of the system's own. */
export const desktop = {
  cannotStart: 'The POS cannot start',
  diskFull: 'The disk is full. Free up some space, then start the POS again.',
  diskReadOnly: 'The disk cannot be written to',
  guestDisplayTitle: 'Secondary Display Error',
  guestDisplayFailed: 'Failed to load secondary display window. Try restarting the app.',
  errorCode: 'Error code',
} as const;

/**
 * Explains why the POS needs local network and Bluetooth access. Both groups have the same shape,
 * a title, a message and a button, so a key added to one is likely needed in the other.
 */
export const permissions = {
  openSettings: 'Open settings',
  localNetwork: {
    title: 'Local network access is off',
    message: 'The POS needs it to reach printers and terminals. Allow it in the system settings.',
    openSettings: 'Open settings',
  },
  bluetooth: {
    title: 'Bluetooth access is off',
    message: 'The POS needs it to reach printers and card readers. Allow it in the system settings.',
    openSettings: 'Open settings',
  },
} as const;

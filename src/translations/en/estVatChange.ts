export const estVatChange = {
  warning: 'Warning',
  mute: 'Mute',
} as const;

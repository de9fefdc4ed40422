export const dataUpdate = {
  updateAvailable: 'Update available',
  updateNow: 'Update now',
  updateLater: 'Update later',
  updateAvailableSubtitle: 'Update available subtitle',
} as const;

/**
 * English wording of the offer to refresh products and prices.
 */
export const dataUpdate = {
  updateAvailable: 'New data available',
  updateNow: 'Refresh now',
  updateLater: 'Later',
  updateAvailableSubtitle: 'Refresh to get the latest products and prices',
} as const;

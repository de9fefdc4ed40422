/*
 * Latvian texts for changes that failed; confirmDelete warns that the back office will never
 * receive a deleted one.
 */
import type { FinishedTranslation } from '../key';

export const offline: FinishedTranslation['offline'] = {
  buttonTitle: 'Neizdevušās izmaiņas',
  title: 'Neizdevušās izmaiņas',
  editAction: 'Labot izmaiņu',
  noFailingActions: 'Nav neizdevušos izmaiņu',
  confirmDelete: 'Vai dzēst šo izmaiņu? Pārvaldības vide to nekad nesaņems.',
  missingNetworkNotification: 'Tam vajadzīgs tīkla savienojums',
};

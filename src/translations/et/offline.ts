/*
 * Estonian texts for failed changes, which can be corrected or deleted.
 */
import type { FinishedTranslation } from '../key';

/**
 * confirmDelete has to keep its warning, since a deleted change does not reach the back office.
 */
export const offline: FinishedTranslation['offline'] = {
  buttonTitle: 'Ebaõnnestunud muudatused',
  title: 'Ebaõnnestunud muudatused',
  editAction: 'Muudatuse parandamine',
  noFailingActions: 'Ebaõnnestunud muudatusi pole',
  confirmDelete: 'Kas kustutada see muudatus? Halduskeskkonda see siis ei jõua.',
  missingNetworkNotification: 'Selleks on vaja võrguühendust',
};

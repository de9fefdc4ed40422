/*
 * Latvian texts that offer new products and prices, now or later.
 */
import type { FinishedTranslation } from '../key';

export const dataUpdate: FinishedTranslation['dataUpdate'] = {
  updateAvailable: 'Pieejami jauni dati',
  updateNow: 'Atjaunināt tagad',
  updateLater: 'Vēlāk',
  updateAvailableSubtitle: 'Atjauniniet, lai saņemtu jaunākās preces un cenas',
};

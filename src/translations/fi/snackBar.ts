/*
 * Finnish word for dismissing a snack bar, the group's single text.
 */
import type { FinishedTranslation } from '../key';

export const snackBar: FinishedTranslation['snackBar'] = {
  dismiss: 'Sulje',
};

/*
 * Gives the Arabic word for dismissing a snack bar, its single text.
 */
import type { Translation } from '../key';

export const snackBar: Translation['snackBar'] = {
  dismiss: 'إغلاق',
};

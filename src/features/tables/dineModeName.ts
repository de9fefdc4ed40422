/*
 * Turns the id of a dine mode into the text to show: three predefined ids get a translated label,
 * the others are looked up in the state. An id that isn't found there gives an empty string.
 */
import { PredefinedDineModeId } from '@/core/constants/enums';
import type { RootState } from '@/core/store/state';
import { selectDineMode } from '@/features/webOrders/selectors';
import { translate } from '@/translations/translate';

/** How a way to eat is called; the shop words its own. */
export function dineModeName(state: RootState, dineModeId: number): string {
  switch (dineModeId) {
    case PredefinedDineModeId.takeAway:
      return translate('labels.openInvoices.takeAway');
    case PredefinedDineModeId.delivery:
      return translate('labels.openInvoices.delivery');
    case PredefinedDineModeId.fromTable:
      return translate('labels.openInvoices.fromTable');
    default:
      return selectDineMode(state, dineModeId)?.dineModeName ?? '';
  }
}

import type { IconName } from '@/components/icons/glyphs';
import { useSelector } from '@/core/store/hooks';
import type { RootState } from '@/core/store/state';
import { cardDeviceHere } from '@/features/cardPayments/cardDevice';
import { setting } from '@/features/config/settings';
import { isPosPauseEnabled, selectPausedPosCount } from '@/features/posPause/selectors';
import { selectRights } from '@/features/waiter/selectors';
import type { PlainTranslationKey } from '@/translations/key';
import { isSameRoutes, offered } from './offeredRoutes';

/** One entry of the menu of the till's other functions. */
export interface ActionRoute {
  /** Below "/actions/". */
  path: string;
  label: PlainTranslationKey;
  icon: IconName;
  badge?: { rawLabel: number } | null;
}

const REPORT_RIGHTS = ['SaleReport', 'CashierShiftByPayments', 'AllUsersReports'];

export function availableActionRoutes(state: RootState): ActionRoute[] {
  const rights = selectRights(state);
  const pausedPosCount = selectPausedPosCount(state);
  const entries = [
    { isShown: true, path: 'shifts', label: 'labels.shifts.shift', icon: 'account-outline' },
    { isShown: true, path: 'invoicesHistory', label: 'labels.posActions.invoicesHistory', icon: 'history' },
    {
      isShown: cardDeviceHere(state) !== undefined,
      path: 'terminalActions',
      label: 'labels.posActions.terminalActions',
      icon: 'credit-card-outline',
    },
    {
      isShown: REPORT_RIGHTS.some((right) => rights[right]),
      path: 'reports',
      label: 'labels.shifts.reports',
      icon: 'chart-box-outline',
    },
    {
      isShown: state.cashpoint.salePointAttributes.product_limits_enabled?.booleanValue === true,
      path: 'productQuantityLimits',
      label: 'labels.productQuantityLimits.title',
      icon: 'package-variant-closed',
    },
    {
      isShown: isPosPauseEnabled(state),
      path: 'posPause',
      label: 'labels.posPause.title',
      icon: 'pause-circle-outline',
      badge: pausedPosCount > 0 ? { rawLabel: pausedPosCount } : null,
    },
    {
      isShown: setting(state, 'enableWriteOff'),
      path: 'writeOff',
      label: 'labels.writeOff.title',
      icon: 'file-remove-outline',
    },
    { isShown: true, path: 'settings', label: 'labels.settings.title', icon: 'settings-outline' },
  ] as const;
  return offered(entries);
}

export const useAvailableActionRoutes = (): ActionRoute[] => useSelector(availableActionRoutes, isSameRoutes);

import type { ComponentType } from 'react';
import type { RootState } from '@/core/store/state';
import { AppSettingsTab } from '@/features/settings/screens/AppSettingsTab';
import { DataSettingsTab } from '@/features/settings/screens/DataSettingsTab';
import { MaintenanceTab } from '@/features/support/screens/MaintenanceTab';
import { selectCurrentUser } from '@/features/waiter/selectors';
import type { PlainTranslationKey } from '@/translations/key';

interface SettingsTab {
  key: string;
  title: PlainTranslationKey;
  /** A tab without it is always there. */
  isShown?: (state: RootState) => boolean;
  Scene: ComponentType;
}

/** Hidden administrators come in several kinds; this one looks after the tills. */
const SUPPORT_MODE = 2;

/** The tabs of the settings page, in their order. */
export const settingsTabs: readonly SettingsTab[] = [
  { key: 'data', title: 'labels.posActions.data', Scene: DataSettingsTab },
  { key: 'app', title: 'labels.posActions.application', Scene: AppSettingsTab },
  {
    key: 'maintenance',
    title: 'labels.posActions.maintenance',
    isShown: (state) => selectCurrentUser(state).currentUser.userMode === SUPPORT_MODE,
    Scene: MaintenanceTab,
  },
];

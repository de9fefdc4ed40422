import type { ComponentType } from 'react';
import type { RootState } from '@/core/store/state';
import { PosKitchenPrintersList } from '@/features/deviceSettings/kitchenPrinters/PosKitchenPrintersList';
import { selectMayRedirect } from '@/features/deviceSettings/kitchenPrinters/selectors';
import { selectMayAddDevices } from '@/features/deviceSettings/selectors';
import { ZatcaSettingsTab } from '@/features/eInvoicing/screens/ZatcaSettingsTab';
import { AppSettingsTab } from '@/features/settings/screens/AppSettingsTab';
import { DataSettingsTab } from '@/features/settings/screens/DataSettingsTab';
import { MaintenanceTab } from '@/features/support/screens/MaintenanceTab';
import { selectCurrentUser } from '@/features/waiter/selectors';
import type { PlainTranslationKey } from '@/translations/key';
import { HardwareTab } from './HardwareTab';

export interface SceneProps {
  /** The tab's button in the header was pressed, and what it opened isn't closed yet. */
  isAdding: boolean;
  setAdding: (isAdding: boolean) => void;
}

interface SettingsTab {
  key: string;
  title: PlainTranslationKey;
  /** A tab without it is always there. */
  isShown?: (state: RootState) => boolean;
  /** The header has a button for it while the tab is open. */
  add?: { label: PlainTranslationKey; isOffered: (state: RootState) => boolean };
  Scene: ComponentType<SceneProps>;
}

/** Hidden administrators come in several kinds; this one looks after the tills. */
const SUPPORT_MODE = 2;

/** The tabs of the settings page, in their order. */
export const settingsTabs: readonly SettingsTab[] = [
  { key: 'data', title: 'labels.posActions.data', Scene: DataSettingsTab },
  { key: 'app', title: 'labels.posActions.application', Scene: AppSettingsTab },
  {
    key: 'hardware',
    title: 'labels.hardware.hardware',
    add: { label: 'labels.hardware.addNewHardware', isOffered: selectMayAddDevices },
    Scene: HardwareTab,
  },
  {
    key: 'maintenance',
    title: 'labels.posActions.maintenance',
    isShown: (state) => selectCurrentUser(state).currentUser.userMode === SUPPORT_MODE,
    Scene: MaintenanceTab,
  },
  {
    key: 'integrations',
    title: 'labels.integrations',
    isShown: (state) => state.cashpoint.zatca.moduleActive,
    Scene: ZatcaSettingsTab,
  },
  {
    key: 'kitchenPrinters',
    title: 'labels.hardware.kitchenPrinters',
    isShown: selectMayRedirect,
    Scene: PosKitchenPrintersList,
  },
];

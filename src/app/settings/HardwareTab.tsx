import { PosRelatedHardwareList } from '@/features/deviceSettings/screens/PosRelatedHardwareList';
import { findDeviceForm } from './deviceForms';
import type { SceneProps } from './settingsTabs';

export const HardwareTab = ({ isAdding, setAdding }: SceneProps) => (
  <PosRelatedHardwareList
    findForm={findDeviceForm}
    isAddNewDeviceModalOpen={isAdding}
    setAddNewDeviceModalOpen={setAdding}
  />
);

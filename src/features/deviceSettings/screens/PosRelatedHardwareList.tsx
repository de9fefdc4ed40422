/*
 * Draws one scrolling column: a heading, the wizard for adding a device, and an item for each
 * stored device. The store's data is selected here once and handed down, so an item gets its own
 * kitchen locations and queue figures but the whole map of cashpoint labels. Whether the wizard is
 * open is the parent's state; closing it just reports false through the setter. Without the right
 * to change hardware the wizard isn't drawn, even if the parent's flag says open.
 */
import { SectionSubHeader } from '@/components/rows/SectionSubHeader';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { useSelector } from '@/core/store/hooks';
import { selectDevices } from '@/features/devices/selectors';
import {
  selectCashpointLabels,
  selectKitchenLocations,
  selectMayChangeDevices,
  selectPrintQueueStats,
} from '../selectors';
import type { FindForm } from '../types';
import { AddHardwareWizard } from './AddHardwareWizard';
import { HardwareDeviceItem } from './HardwareDeviceItem';

interface PosRelatedHardwareListProps {
  findForm: FindForm;
  isAddNewDeviceModalOpen: boolean;
  setAddNewDeviceModalOpen: (isOpen: boolean) => void;
}

const useStyles = makeThemedStyles(({ sizing }) => ({
  list: {
    display: 'flex',
    flexDirection: 'column',
    gap: sizing.spacing[30],
    height: '100%',
    padding: sizing.spacing[50],
    overflowY: 'auto',
    '& > section': { flexShrink: 0, marginTop: 0 },
  },
}));

/** All that hangs on this till, and the way to add more. */
export function PosRelatedHardwareList({
  findForm,
  isAddNewDeviceModalOpen,
  setAddNewDeviceModalOpen,
}: PosRelatedHardwareListProps) {
  const styles = useStyles();
  const devices = useSelector(selectDevices);
  const canEdit = useSelector(selectMayChangeDevices);
  const kitchenLocations = useSelector(selectKitchenLocations);
  const queues = useSelector(selectPrintQueueStats);
  const cashpointLabels = useSelector(selectCashpointLabels);
  return (
    <div className={styles.list}>
      <SectionSubHeader text="labels.hardware.hardwareRelatedToPos" isPaddingBottomNeeded />
      {canEdit && (
        <AddHardwareWizard
          findForm={findForm}
          open={isAddNewDeviceModalOpen}
          onClose={() => setAddNewDeviceModalOpen(false)}
        />
      )}
      {devices.map((device) => {
        // Queues are keyed by the row of a device's record, while kitchen locations go by
        // `deviceId`. A device without a row can't be looked up, and a printer with nothing
        // waiting has no entry, so in both cases the item gets undefined and not a count of 0.
        const queue = device.rowId === undefined ? undefined : queues.get(device.rowId);
        return (
          <HardwareDeviceItem
            key={device.deviceId}
            device={device}
            findForm={findForm}
            canEdit={canEdit}
            kitchenLocations={kitchenLocations.get(device.deviceId)}
            queueCount={queue?.count}
            queueRetrying={queue?.retrying}
            cashpointLabels={cashpointLabels}
          />
        );
      })}
    </div>
  );
}

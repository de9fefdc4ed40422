import { memo, useState } from 'react';
import { ConfirmModal } from '@/components/dialogs/ConfirmModal';
import { AccordionSection } from '@/components/rows/AccordionSection';
import { TranslatedText } from '@/components/text/TranslatedText';
import { DeviceType, useDeviceType } from '@/components/theme/deviceType';
import { useDispatch } from '@/core/store/hooks';
import { deviceFacts } from '@/features/devices/facts';
import { SUPPORTED_DEVICES } from '@/features/devices/rules/modelLists';
import { getDeviceIconName, getTitleKey } from '@/features/devices/rules/titles';
import type { Device } from '@/features/devices/types';
import { deleteDevice } from '@/features/hardware/operations/changeDevices';
import { useTranslate } from '@/translations/useTranslate';
import type { CashpointLabels } from '../rules/overview';
import { getDeviceOverview } from '../rules/overview';
import type { FindForm } from '../types';
import { DeviceOverviewLine } from './DeviceOverviewLine';

interface HardwareDeviceItemProps {
  device: Device;
  findForm: FindForm;
  canEdit: boolean;
  /** The kitchen printers that come out on it. */
  kitchenLocations?: readonly string[];
  queueCount?: number;
  queueRetrying?: boolean;
  cashpointLabels: CashpointLabels;
}

const isEditable = ({ deviceId }: Device): boolean =>
  SUPPORTED_DEVICES.includes(deviceId) && !deviceFacts(deviceId)?.isFixed;

const nothing = (): void => {};

/** A device that the cashpoint has: how it is connected, and under that its settings. */
export const HardwareDeviceItem = memo(function HardwareDeviceItem({
  device,
  findForm,
  canEdit,
  kitchenLocations = [],
  queueCount = 0,
  queueRetrying = false,
  cashpointLabels,
}: HardwareDeviceItemProps) {
  const dispatch = useDispatch();
  const translate = useTranslate();
  const isMobile = useDeviceType() === DeviceType.Mobile;
  const [isExpanded, setExpanded] = useState(false);
  const [isDeleting, setDeleting] = useState(false);
  const Form = findForm(device.deviceId);
  const deviceName = translate(getTitleKey(device.deviceId));
  const stopDeleting = (): void => setDeleting(false);
  return (
    <>
      <AccordionSection
        isExpanded={isExpanded}
        setIsExpanded={setExpanded}
        iconName={getDeviceIconName(device.deviceId)}
        title={kitchenLocations.length > 0 ? `${deviceName} · ${kitchenLocations.join(', ')}` : deviceName}
        titleNumberOfLines={isMobile ? 2 : 1}
        descriptionNumberOfLines={isMobile ? 5 : 3}
        description={
          <DeviceOverviewLine
            overview={getDeviceOverview(device, cashpointLabels)}
            queueCount={queueCount}
            queueRetrying={queueRetrying}
          />
        }
      >
        {Form ? (
          <Form
            device={device}
            isAdd={false}
            handleBack={nothing}
            onExitEdit={nothing}
            footerButtonsRequiredProps={{
              editable: canEdit && isEditable(device),
              deletable: canEdit,
              openDeleteConfirmationModal: () => setDeleting(true),
            }}
          />
        ) : (
          <TranslatedText value="labels.hardware.deviceCanNotBeUsed" fontWeight={600} />
        )}
      </AccordionSection>
      <ConfirmModal
        visible={isDeleting}
        title={translate('labels.hardware.confirmHardwareDelete', { deviceName })}
        translateTitle={false}
        onClose={stopDeleting}
        onSecondaryPress={stopDeleting}
        onPrimaryPress={() => dispatch(deleteDevice(device))}
      />
    </>
  );
});

/*
 * Prompts the user to update the card reader's firmware, with a way straight into the device
 * manager. Whether it shows is derived from the store alone, and acknowledging sets a flag there
 * that hides it. A severity of "warning" makes it a stricter dialog that closes only through its
 * buttons.
 */
import { ConfirmModal } from '@/components/dialogs/ConfirmModal';
import { TranslatedText } from '@/components/text/TranslatedText';
import { messageOf } from '@/core/api/errors';
import { useDispatch, useSelector } from '@/core/store/hooks';
import type { RootState } from '@/core/store/state';
import { showToaster } from '@/core/toaster/toaster';
import { selectIsCardUnderWay } from '@/features/payment/selectors';
import {
  isAdyenCardReaderConfigured,
  launchCardReaderDeviceManager,
} from '@/features/terminals/sdk/cardReader/operations';

const isDue = (state: RootState): boolean => {
  const { firmwareUpdateSeverity, firmwarePromptAcknowledged, deviceManagerOpen } = state.cardReader;
  // Stays away while the device manager is open, since the user is already where the prompt would
  // lead.
  const isOpen = firmwareUpdateSeverity !== 'none' && !firmwarePromptAcknowledged && !deviceManagerOpen;
  // A card payment only puts the prompt off. The flag isn't touched, so it appears once the
  // payment is over.
  return isOpen && isAdyenCardReaderConfigured(state) && !selectIsCardUnderWay(state);
};

/** Tells once that the reader's software should be renewed; what has to be has to be read. */
export function CardReaderFirmwarePrompt() {
  const dispatch = useDispatch();
  const isVisible = useSelector(isDue);
  // Any other severity except "none" gives the milder wording and a dialog that can be dismissed.
  const isRequired = useSelector((state) => state.cardReader.firmwareUpdateSeverity === 'warning');
  const acknowledge = () => {
    dispatch({ type: 'CardReader/CHANGE', fields: { firmwarePromptAcknowledged: true } });
  };
  const open = async (): Promise<void> => {
    try {
      await dispatch(launchCardReaderDeviceManager());
      // Comes after the launch on purpose: if the device manager fails to open, the prompt remains
      // unacknowledged.
      acknowledge();
    } catch (error) {
      // The message is finished text and not a translation key.
      showToaster(messageOf(error), { type: 'danger', disableTranslate: true });
    }
  };
  const texts = 'labels.hardware.cardReaderFirmwarePrompt';
  // A required update gets no onClose, so only the acknowledge button or a successful launch
  // settles it.
  return (
    <ConfirmModal
      visible={isVisible}
      title={isRequired ? `${texts}.warningTitle` : `${texts}.infoTitle`}
      size="small"
      dismissable={!isRequired}
      onClose={isRequired ? undefined : acknowledge}
      primaryButtonLabel={`${texts}.openDeviceManager`}
      onPrimaryPress={open}
      secondaryButtonLabel={isRequired ? `${texts}.acknowledge` : `${texts}.dismiss`}
      onSecondaryPress={acknowledge}
    >
      <TranslatedText textAlign="start" value={isRequired ? `${texts}.warningMessage` : `${texts}.infoMessage`} />
    </ConfirmModal>
  );
}

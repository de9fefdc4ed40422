import { useState } from 'react';
import { Button } from '@/components/buttons/Button';
import { ConfirmModal } from '@/components/dialogs/ConfirmModal';
import { SelectableListItem } from '@/components/lists/SelectableListItem';
import { LabelledSwitch } from '@/components/rows/LabelledSwitch';
import { ThemedText } from '@/components/text/ThemedText';
import { TranslatedText } from '@/components/text/TranslatedText';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { addPosLog } from '@/core/log/appLogger';
import { useDispatch, useSelector } from '@/core/store/hooks';
import { setConfigWithPath } from '@/features/config/actions';
import { CameraBarcodeScanner } from '@/features/devices/camera/CameraBarcodeScanner';
import { useHasCamera } from '@/features/devices/camera/cameraAccess';
import { useBarcodeScanner } from '@/features/devices/readers/useBarcodeScanner';
import { getScannerDevice } from '@/features/devices/rules/scanners';
import { selectDevices } from '@/features/devices/selectors';
import { useTranslate } from '@/translations/useTranslate';
import type { CheckIn } from './checkIns';
import { useCheckIns } from './useCheckIns';
import { usePartnerCodes } from './usePartnerCodes';

const useStyles = makeThemedStyles(({ sizing }) => ({
  content: { display: 'flex', flexDirection: 'column', gap: sizing.spacing[40], minHeight: 0, overflowY: 'auto' },
  camera: { display: 'flex', flexShrink: 0, height: 300 },
  head: { display: 'flex', alignItems: 'center', justifyContent: 'space-between', gap: sizing.spacing[30] },
  list: { display: 'flex', flexDirection: 'column', gap: sizing.spacing[20] },
}));

function howToScan(hasCamera: boolean, hasScanner: boolean) {
  if (hasCamera && hasScanner) return 'labels.clients.forusAppScanWithCameraOrBarcodeScanner';
  if (hasCamera) return 'labels.clients.forusAppScanWithCamera';
  return hasScanner
    ? 'labels.clients.forusAppScanWithBarcodeScanner'
    : 'labels.clients.unableToReadPartnerCodeDeviceMissing';
}

/** Where the guest's code is read. A till with a scanner needs its camera only when somebody wants it. */
function Reading({ read }: { read: (code: string) => void }) {
  const styles = useStyles();
  const dispatch = useDispatch();
  const hasCamera = useHasCamera();
  const hasScanner = useSelector((state) => !!getScannerDevice(selectDevices(state)));
  const wantsCamera = useSelector((state) => state.localConfig.useCameraForForusAppCrm);
  return (
    <>
      <TranslatedText textAlign="start" value={howToScan(hasCamera, hasScanner)} />
      {hasCamera && hasScanner && (
        <LabelledSwitch
          label="labels.camera.scanWithCamera"
          value={wantsCamera}
          onValueChange={(isOn) => dispatch(setConfigWithPath(['useCameraForForusAppCrm'], isOn))}
        />
      )}
      {hasCamera && (wantsCamera || !hasScanner) && (
        <div className={styles.camera}>
          <CameraBarcodeScanner onScan={read} isAutoCloseNeeded={false} />
        </div>
      )}
    </>
  );
}

interface ForusAppCrmModalProps {
  invoiceNo: number;
  onClose: () => void;
}

/** Gives the bill the discount of a guest who has the partner's app. It is there while it is open. */
export function ForusAppCrmModal({ invoiceNo, onClose }: ForusAppCrmModalProps) {
  const styles = useStyles();
  const translate = useTranslate();
  const { checkIns, isLoading, load } = useCheckIns();
  const [chosen, setChosen] = useState<CheckIn | null>(null);
  const { take, isRunning } = usePartnerCodes(invoiceNo);
  const handle = async (code: string): Promise<void> => {
    if (await take(code)) onClose();
  };
  const read = (code: string): void => {
    void addPosLog(`Forus App CRM scanned: ${code}`);
    void handle(code);
  };
  useBarcodeScanner(read);
  return (
    <ConfirmModal
      visible
      title="labels.clients.forusAppCrmModalTitle"
      requireNetworkConnection
      scrollContent={false}
      onClose={onClose}
      testID="forusAppCrmModal"
    >
      <div className={styles.content} aria-busy={isRunning}>
        <Reading read={read} />
        <div className={styles.head}>
          <TranslatedText as="h3" value="labels.clients.forusCheckInsTitle" fontWeight={700} />
          <Button
            type="secondary"
            size="small"
            label="labels.clients.forusCheckInsRefresh"
            loading={isLoading}
            onPress={load}
          />
        </div>
        <div className={styles.list}>
          {checkIns.map((checkIn) => (
            <SelectableListItem
              key={checkIn.id}
              title={checkIn.label}
              selected={checkIn.id === chosen?.id}
              onSelect={() => setChosen(checkIn)}
            />
          ))}
          {checkIns.length === 0 && !isLoading && (
            <TranslatedText value="labels.clients.forusCheckInsEmpty" size="sm" fontStyle="italic" textAlign="center" />
          )}
        </div>
      </div>
      {chosen && (
        <ConfirmModal
          visible
          size="small"
          dismissable={false}
          alwaysShowClose
          title="labels.discounts.applyDiscount"
          onClose={() => setChosen(null)}
          onSecondaryPress={() => setChosen(null)}
          secondaryButtonLabel="labels.button.cancel"
          primaryButtonLabel="labels.button.apply"
          onPrimaryPress={() => {
            setChosen(null);
            void handle(chosen.paymentReference);
          }}
        >
          <ThemedText textAlign="start">
            {translate('labels.clients.forusApplyDiscountConfirmation', { label: chosen.label })}
          </ThemedText>
        </ConfirmModal>
      )}
    </ConfirmModal>
  );
}

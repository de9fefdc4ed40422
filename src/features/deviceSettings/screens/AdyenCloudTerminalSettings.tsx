import { useEffect, useState } from 'react';
import { Button } from '@/components/buttons/Button';
import { useRunGuard } from '@/components/hooks/useRunGuard';
import { DropdownSelect } from '@/components/inputs/DropdownSelect';
import { DeviceType, useDeviceType } from '@/components/theme/deviceType';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { messageOf } from '@/core/api/errors';
import { DevicePort } from '@/core/constants/enums';
import { isProduction } from '@/core/constants/environment';
import { addPosErrorLog } from '@/core/log/appLogger';
import { useDispatch, useSelector } from '@/core/store/hooks';
import { showToaster } from '@/core/toaster/toaster';
import type { CloudTerminalInfo } from '@/features/devices/rules/deviceInfo';
import { cloudTerminalOf } from '@/features/devices/rules/deviceInfo';
import type { Device } from '@/features/devices/types';
import type { ConnectedTerminal } from '@/features/terminals/cloud/connection';
import { getMerchantTerminals, getTerminalStatus } from '@/features/terminals/cloud/connection';
import { relayText } from '@/features/terminals/cloud/proxy';
import { AdyenApiAddress, presentAddress, regions } from '@/features/terminals/cloud/regions';
import type { DeviceFieldsProps } from '../DeviceForm';
import { DeviceForm } from '../DeviceForm';
import type { DeviceFormProps } from '../types';

const WIDTH = 320;

const useStyles = makeThemedStyles((_theme, isMobile: boolean) => ({
  field: { width: isMobile ? '100%' : WIDTH },
}));

const storeOf = (state: Parameters<Parameters<typeof useSelector>[0]>[0]): string =>
  state.cashpoint.salePointAttributes.adyenStoreReference?.textValue ?? '';

const infoOf = (device: Device): CloudTerminalInfo => {
  const { apiAddress = '', ...terminal } = cloudTerminalOf(device) ?? { modelName: '', serialNumber: '' };
  const usual = isProduction() ? AdyenApiAddress.Europe : AdyenApiAddress.Test;
  return { ...terminal, apiAddress: apiAddress ? presentAddress(apiAddress) : usual };
};

/** The terminals of the sale point that are connected in that region; null until they are known. */
function useTerminals(apiAddress: string, isEditing: boolean): ConnectedTerminal[] | null {
  const dispatch = useDispatch();
  const store = useSelector(storeOf);
  const [terminals, setTerminals] = useState<ConnectedTerminal[] | null>(null);
  useEffect(() => {
    if (!isEditing) return undefined;
    if (!store) {
      showToaster('labels.hardware.adyenStoreReferenceNotSet', { type: 'danger' });
      return undefined;
    }
    const leave = new AbortController();
    const { signal } = leave;
    dispatch(getMerchantTerminals(store, apiAddress, { signal })).then(
      (found) => {
        if (signal.aborted) return;
        setTerminals(found.length > 0 ? found : null);
        if (found.length === 0) showToaster('labels.hardware.adyenTerminalsNotFound', { type: 'danger' });
      },
      (error) => {
        if (signal.aborted) return;
        void addPosErrorLog(`The terminals of "${store}": ${messageOf(error)}`);
        showToaster(relayText(error), { type: 'danger', disableTranslate: true });
      },
    );
    return () => leave.abort();
  }, [dispatch, store, apiAddress, isEditing]);
  return terminals;
}

function CheckButton({ device }: { device: Device }) {
  const dispatch = useDispatch();
  const store = useSelector(storeOf);
  const { run, isRunning } = useRunGuard();
  const check = async (): Promise<void> => {
    if (!store) return void showToaster('labels.hardware.adyenStoreReferenceNotSet', { type: 'danger' });
    const isOnline = await dispatch(getTerminalStatus(device.ip ?? '', infoOf(device).apiAddress)).catch(() => false);
    if (isOnline) showToaster('labels.settings.terminalConnectionOk', { type: 'success' });
    else showToaster('labels.hardware.adyenInvalidTerminal', { type: 'danger' });
  };
  return (
    <Button
      type="secondary"
      label="labels.hardware.checkConnection"
      loading={isRunning}
      disabled={!device.ip}
      onPress={() => run(check)}
    />
  );
}

const nameOf = ({ model, serialNumber }: ConnectedTerminal): string => `${model}-${serialNumber}`;

const withInfo = (device: Device, info: CloudTerminalInfo): Device => ({
  ...device,
  port: DevicePort.SDK,
  // As its maker's cloud calls it.
  ip: info.serialNumber && `${info.modelName}-${info.serialNumber.replaceAll('-', '')}`,
  deviceInfo: JSON.stringify(info),
});

function Fields({ device, isEditing, change }: DeviceFieldsProps) {
  const styles = useStyles(useDeviceType() === DeviceType.Mobile);
  const info = infoOf(device);
  const terminals = useTerminals(info.apiAddress, isEditing);
  const own = { model: info.modelName, serialNumber: info.serialNumber };
  const offered = terminals ?? (own.serialNumber ? [own] : []);
  const set = (changed: Partial<CloudTerminalInfo>): void =>
    change((draft) => withInfo(draft, { ...info, ...changed }));
  return (
    <>
      <div className={styles.field}>
        <DropdownSelect
          options={regions}
          translateOptions
          value={info.apiAddress}
          disabled={!isEditing}
          // A terminal belongs to one region.
          handleSelect={(apiAddress) => set({ apiAddress, modelName: '', serialNumber: '' })}
          textInputProps={{ label: 'labels.hardware.cloudServer' }}
          testID="cloudServer"
        />
      </div>
      <div className={styles.field}>
        <DropdownSelect
          options={offered.map((each) => ({ value: nameOf(each), label: `${each.model} - ${each.serialNumber}` }))}
          value={nameOf(own)}
          disabled={!isEditing}
          handleSelect={(name) => {
            const chosen = offered.find((each) => nameOf(each) === name);
            if (chosen) set({ modelName: chosen.model, serialNumber: chosen.serialNumber });
          }}
          textInputProps={{ label: 'labels.hardware.connectedTerminal' }}
          testID="connectedTerminal"
        />
      </div>
      {isEditing && <CheckButton device={device} />}
    </>
  );
}

/** A card terminal that hangs on its maker's cloud, or the printer in it: which of the sale point's it is. */
export const AdyenCloudTerminalSettings = (form: DeviceFormProps) => (
  <DeviceForm {...form} Fields={Fields} isComplete={({ ip }) => !!ip} />
);

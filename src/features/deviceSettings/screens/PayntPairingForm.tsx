import { useState } from 'react';
import { Button } from '@/components/buttons/Button';
import { useRunGuard } from '@/components/hooks/useRunGuard';
import { TextInput } from '@/components/inputs/TextInput';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { messageOf } from '@/core/api/errors';
import { DevicePort } from '@/core/constants/enums';
import { addPosErrorLog } from '@/core/log/appLogger';
import { showToaster } from '@/core/toaster/toaster';
import type { PairedTerminalInfo } from '@/features/devices/rules/deviceInfo';
import { pairedTerminalOf } from '@/features/devices/rules/deviceInfo';
import type { Device } from '@/features/devices/types';
import { pairPayntPaxLocalLink } from '@/features/terminals/localLink/pairing';
import type { PlainTranslationKey } from '@/translations/key';
import type { DeviceFieldsProps } from '../DeviceForm';
import { DeviceForm } from '../DeviceForm';
import { typedAddress } from '../rules/typedAddress';
import type { DeviceFormProps } from '../types';

const useStyles = makeThemedStyles({ field: { alignSelf: 'stretch', maxWidth: 400 } });

interface DigitsProps {
  label: PlainTranslationKey;
  value: string;
  disabled?: boolean;
  enter: (text: string) => void;
  testID: string;
}

function Digits({ enter, ...field }: DigitsProps) {
  const { field: style } = useStyles();
  return <TextInput {...field} keyboardType="numeric" onTextChange={(_, text) => enter(text.trim())} style={style} />;
}

const withInfo = (device: Device, changed: Partial<PairedTerminalInfo>): Device => ({
  ...device,
  port: DevicePort.TCP,
  deviceInfo: JSON.stringify({ ...pairedTerminalOf(device), ...changed }),
});

/** The terminal shows a code; whoever types it here may charge cards from this till. */
function Pairing({ device, change }: Pick<DeviceFieldsProps, 'device' | 'change'>) {
  const [code, setCode] = useState('');
  const { run, isRunning } = useRunGuard();
  const { ip = '' } = device;
  const { serialNumber, authToken: known } = pairedTerminalOf(device);
  const pair = async (): Promise<void> => {
    const authToken = await pairPayntPaxLocalLink(ip, serialNumber, code).catch((error) => {
      void addPosErrorLog(`Failed to pair Local Link device => ${messageOf(error)}`);
      return '';
    });
    if (!authToken) return void showToaster('labels.hardware.paynt.pairingFailed', { type: 'error' });
    change((held) => withInfo(held, { authToken }));
    setCode('');
    showToaster('labels.hardware.paynt.pairingSuccess', { type: 'success' });
  };
  return (
    <>
      <Digits label="labels.hardware.paynt.pairingCode" value={code} enter={setCode} testID="pairingCode" />
      {(!known || code) && (
        <Button
          type="secondary"
          label="labels.hardware.paynt.pairTerminal"
          loading={isRunning}
          disabled={!ip || !serialNumber || !code}
          onPress={() => run(pair)}
          testID="pairTerminal"
        />
      )}
    </>
  );
}

function Fields({ device, isEditing, change }: DeviceFieldsProps) {
  const { serialNumber } = pairedTerminalOf(device);
  return (
    <>
      <Digits
        label="labels.hardware.terminalIP"
        value={device.ip ?? ''}
        disabled={!isEditing}
        enter={(text) => change((held) => ({ ...held, ip: typedAddress(text) }))}
        testID="terminalIp"
      />
      <Digits
        label="labels.hardware.serialNo"
        value={serialNumber}
        disabled={!isEditing}
        enter={(typed) => change((held) => withInfo(held, { serialNumber: typed }))}
        testID="serialNumber"
      />
      {isEditing && <Pairing device={device} change={change} />}
    </>
  );
}

const isComplete = (device: Device): boolean => {
  const { serialNumber, authToken } = pairedTerminalOf(device);
  return !!device.ip && !!serialNumber && !!authToken;
};

/** A card terminal on the shop's network that has to be paired with the till. */
export const PayntPairingForm = (form: DeviceFormProps) => (
  <DeviceForm {...form} Fields={Fields} isComplete={isComplete} />
);

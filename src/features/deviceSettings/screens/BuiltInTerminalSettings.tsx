import type { ComponentType } from 'react';
import { useEffect, useState } from 'react';
import { Button } from '@/components/buttons/Button';
import { Checkbox } from '@/components/controls/Checkbox';
import { ThemedText } from '@/components/text/ThemedText';
import { TranslatedText } from '@/components/text/TranslatedText';
import { messageOf } from '@/core/api/errors';
import { platformName } from '@/core/platform/platform';
import { showToaster } from '@/core/toaster/toaster';
import { ASHBURN_PRINTER, TOPWISE_PRINTER } from '@/features/devices/rules/models';
import type { ApplicationMode } from '@/features/terminals/ashburn/application';
import { getApplicationMode, setApplicationMode } from '@/features/terminals/ashburn/application';
import { getHybridModeStatusRequest, toggleHybridModeStatusRequest } from '@/features/terminals/nets/hybridMode';
import { initConnection, isUsable } from '@/features/terminals/voicecom/service';
import { DeviceForm } from '../DeviceForm';
import { Choice } from '../fields/Choice';
import type { ModeFieldProps } from '../onDevice/TerminalModeForm';
import { TerminalModeForm } from '../onDevice/TerminalModeForm';
import type { DeviceFormProps } from '../types';

/** These terminals are the device that the till runs on: no other till can do anything with their records. */
const onTerminal = (Form: ComponentType<DeviceFormProps>) => (form: DeviceFormProps) =>
  platformName === 'android' ? (
    <Form {...form} />
  ) : (
    <TranslatedText value="labels.hardware.deviceCanNotBeUsed" fontWeight={600} testID="standing" />
  );

const NoFields = () => null;

const MODES = [
  { value: 'ECR', label: 'labels.hardware.ashburn.ecrMode' },
  { value: 'STANDALONE', label: 'labels.hardware.ashburn.standaloneMode' },
] as const;

const writeMode = async (mode: string): Promise<string | null> =>
  (await setApplicationMode(mode as ApplicationMode)) ? mode : null;

const ApplicationModeChoice = ({ mode, ...field }: ModeFieldProps) => (
  <Choice label="labels.hardware.ashburn.applicationMode" options={MODES} value={mode as ApplicationMode} {...field} />
);

/** Whether the terminal takes its orders from the till. */
export const AshburnApplicationModeSetting = onTerminal((form) =>
  form.device.deviceId === ASHBURN_PRINTER ? (
    <DeviceForm {...form} Fields={NoFields} />
  ) : (
    <TerminalModeForm {...form} usual="ECR" read={getApplicationMode} write={writeMode} Field={ApplicationModeChoice} />
  ),
);

const [ON, OFF] = ['on', 'off'];
const textOf = (isOn: boolean): string => (isOn ? ON : OFF);

const HybridSwitch = ({ mode, disabled, choose }: ModeFieldProps) => (
  <Checkbox
    label="labels.hardware.topwisePaymentHybridEnabled"
    checked={mode === ON}
    disabled={disabled}
    onChange={(isOn) => choose(textOf(isOn))}
  />
);

/** Whether the payment application takes cards without the till, too. */
export const TopwiseHybridPaymentSetting = onTerminal((form) =>
  form.device.deviceId === TOPWISE_PRINTER ? (
    <DeviceForm {...form} Fields={NoFields} />
  ) : (
    <TerminalModeForm
      {...form}
      usual={OFF}
      read={() => getHybridModeStatusRequest().then(textOf)}
      write={(mode) => toggleHybridModeStatusRequest(mode === ON).then(textOf)}
      Field={HybridSwitch}
    />
  ),
);

/** The reason stands in the form, too: whoever adds the terminal can't go on without its service. */
function Connection() {
  const [isConnected, setConnected] = useState(true);
  const [error, setError] = useState('');
  useEffect(() => {
    isUsable().then(setConnected, () => setConnected(false));
  }, []);
  const connect = async (): Promise<void> => {
    setError('');
    await initConnection().then(setConnected, (reason) => setError(messageOf(reason)));
  };
  return (
    <>
      {error && (
        <ThemedText accent="error" fontWeight={700}>
          {error}
        </ThemedText>
      )}
      {!isConnected && <Button type="secondary" label="labels.voicecom.connectToService" onPress={connect} />}
    </>
  );
}

const connectFirst = async (): Promise<boolean> => {
  try {
    if ((await isUsable()) || (await initConnection())) return true;
    showToaster('labels.voicecom.connectionFailed', { type: 'error' });
  } catch (error) {
    showToaster(messageOf(error), { type: 'error', disableTranslate: true });
  }
  return false;
};

/** The payment service beside the till, which has to run before the terminal can be added. */
export const VoicecomConnectionView = onTerminal((form) => (
  <DeviceForm {...form} Fields={Connection} prepare={connectFirst} />
));

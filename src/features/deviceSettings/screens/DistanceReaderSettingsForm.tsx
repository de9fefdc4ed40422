import { useEffect, useRef } from 'react';
import { LabelledSwitch } from '@/components/rows/LabelledSwitch';
import { TranslatedText } from '@/components/text/TranslatedText';
import { useDispatch } from '@/core/store/hooks';
import { clearToaster, showToaster } from '@/core/toaster/toaster';
import { deviceFacts } from '@/features/devices/facts';
import type { DistanceReaderTestResult } from '@/features/devices/readers/distanceReader';
import {
  DISTANCE_READER_TEST_TIMEOUT_MS,
  distanceReaderSignature,
  runDistanceReaderTest,
} from '@/features/devices/readers/distanceReader';
import { COM_SCALE_BAUD_RATES, DISTANCE_READER_DEFAULT_BAUD } from '@/features/devices/rules/serialSettings';
import type { Device } from '@/features/devices/types';
import type { DeviceFieldsProps } from '../DeviceForm';
import { DeviceForm } from '../DeviceForm';
import { NumberChoice } from '../fields/Choice';
import { ComPortRow, hasComPort } from '../fields/ComPortRow';
import type { DeviceFormProps } from '../types';

const FAILURES = {
  noCard: 'labels.hardware.distanceReaderNoCard',
  notOpened: 'labels.hardware.distanceReaderPortUnavailable',
  failed: 'labels.hardware.distanceReaderTestFailed',
} as const;

function tell(result: DistanceReaderTestResult | { status: 'failed' }): void {
  if (result.status === 'cancelled') return;
  if (result.status !== 'read') {
    showToaster(FAILURES[result.status], { type: 'error' });
    return;
  }
  const { card } = result;
  showToaster('labels.hardware.distanceReaderTestSuccess', { type: 'success', i18nOptions: { card } });
}

/** A test ends when the settings that it tries are changed or left. */
function useTest(device: Device): () => Promise<void> {
  const dispatch = useDispatch();
  const running = useRef<AbortController>(null);
  const signature = distanceReaderSignature(device);
  // biome-ignore lint/correctness/useExhaustiveDependencies: each change of the settings ends the test
  useEffect(() => () => running.current?.abort(), [signature]);
  return async () => {
    const test = new AbortController();
    running.current = test;
    const toast = showToaster('labels.hardware.distanceReaderTestWaiting', {
      duration: DISTANCE_READER_TEST_TIMEOUT_MS,
      i18nOptions: { seconds: DISTANCE_READER_TEST_TIMEOUT_MS / 1000 },
    });
    const result = await runDistanceReaderTest(device, test.signal).catch(() => ({ status: 'failed' }) as const);
    dispatch(clearToaster(toast));
    tell(result);
  };
}

function Fields({ device, isEditing, change }: DeviceFieldsProps) {
  const run = useTest(device);
  const flagTitle = deviceFacts(device.deviceId)?.flagTitle;
  return (
    <>
      <ComPortRow
        device={device}
        isEditing={isEditing}
        change={change}
        test={{ icon: 'nfc-variant', label: 'labels.hardware.testReader', run }}
      />
      <NumberChoice
        label="labels.hardware.baudRate"
        options={COM_SCALE_BAUD_RATES}
        value={device.baud ?? DISTANCE_READER_DEFAULT_BAUD}
        disabled={!isEditing}
        choose={(baud) => change((draft) => ({ ...draft, baud }))}
      />
      {flagTitle && (
        <LabelledSwitch
          label={flagTitle}
          value={!!device.deviceFlag}
          disabled={!isEditing}
          onValueChange={(deviceFlag) => change((draft) => ({ ...draft, deviceFlag }))}
        />
      )}
      <TranslatedText value="labels.hardware.distanceReaderHint" size="sm" accent="secondary" />
    </>
  );
}

export const DistanceReaderSettingsForm = (form: DeviceFormProps) => (
  <DeviceForm {...form} Fields={Fields} isComplete={hasComPort} />
);

/*
 * Builds the settings form of a printer from the way it is connected. PrinterSettingsForm hands
 * DeviceForm a prepared device, the fields and the check for completeness; Fields then derives the
 * kind from the draft and shows the component that belongs to it. Choosing another kind goes
 * through connectBy, which resets what was set for the former connection. The kind is not stored
 * by itself: it is worked out from the draft on each render.
 */
import type { ComponentType } from 'react';
import { TranslatedText } from '@/components/text/TranslatedText';
import { hostApi } from '@/core/platform/hostApi';
import { showToaster } from '@/core/toaster/toaster';
import { COM_PRINTER_BAUD_RATES, COM_PRINTER_DEFAULT_BAUD } from '@/features/devices/rules/serialSettings';
import type { Device } from '@/features/devices/types';
import { testComPrinter } from '@/features/printing/queue/comPrinter';
import type { DeviceFieldsProps } from '../DeviceForm';
import { DeviceForm } from '../DeviceForm';
import { Choice, NumberChoice } from '../fields/Choice';
import { ComPortRow } from '../fields/ComPortRow';
import type { DeviceFormProps } from '../types';
import { BluetoothFields } from './BluetoothFields';
import type { PrinterKind } from './connection';
import { connectBy, forForm, isPrinterComplete, kindOf } from './connection';
import { DriverFields } from './DriverFields';
import { NetworkFields } from './NetworkFields';
import { LastFields } from './usualFields';

/**
 * Both Bluetooth kinds share one port in the record and are told apart by its deviceInfo.
 */
const KINDS = [
  { value: 'TCP', label: 'labels.hardware.networkPrinter' },
  { value: 'SDK', label: 'labels.hardware.integratedPrinter' },
  { value: 'DRV', label: 'labels.hardware.drv' },
  { value: 'BT', label: 'labels.hardware.bluetoothEpson' },
  { value: 'BT_GENERAL', label: 'labels.hardware.bluetooth' },
  { value: 'COM', label: 'labels.hardware.comPrinter' },
] as const;

/** The host prints how the port is set: nothing else of the printer needs to be right for that. */
const testPort = (printer: Device): Promise<unknown> =>
  testComPrinter(printer).catch(() => showToaster('labels.hardware.comTestPrintFailed', { type: 'error' }));

/**
 * A missing baud rate is shown as the default without being written to the draft; connectBy sets
 * it when COM is chosen. The port test takes the draft as it stands, so it tries changes that are
 * not saved yet.
 */
function ComFields(fields: DeviceFieldsProps) {
  const { device, isEditing, change } = fields;
  return (
    <>
      <ComPortRow
        {...fields}
        test={{ icon: 'printer', label: 'labels.hardware.testComPort', run: () => testPort(device) }}
      />
      <NumberChoice
        label="labels.hardware.baudRate"
        options={COM_PRINTER_BAUD_RATES}
        value={device.baud ?? COM_PRINTER_DEFAULT_BAUD}
        disabled={!isEditing}
        choose={(baud) => change((draft) => ({ ...draft, baud }))}
      />
      <LastFields {...fields} />
    </>
  );
}

/**
 * The Record type makes the compiler ask for an entry when PrinterKind gains a member.
 * BluetoothFields serves two kinds and has to tell them apart by the device.
 */
const fieldsOf: Record<PrinterKind, ComponentType<DeviceFieldsProps>> = {
  TCP: NetworkFields,
  SDK: LastFields,
  DRV: DriverFields,
  BT: BluetoothFields,
  BT_GENERAL: BluetoothFields,
  COM: ComFields,
};

function Fields(fields: DeviceFieldsProps) {
  const { device, isEditing, change } = fields;
  const kind = kindOf(device);
  // Undefined for a port that kindOf does not know; the form then says so, and choosing a kind
  // leads out of it.
  const KindFields = kind && fieldsOf[kind];
  // COM is offered only where there is a host to reach the port, or where the printer is already
  // set to it, so that a stored choice can still be shown.
  return (
    <>
      <Choice
        label="labels.hardware.printerType"
        options={KINDS.filter(({ value }) => value !== 'COM' || kind === 'COM' || hostApi)}
        // An unknown one shows nothing until another is chosen.
        value={kind as PrinterKind}
        disabled={!isEditing}
        choose={(chosen) => change((draft) => connectBy(draft, chosen))}
      />
      {KindFields ? <KindFields {...fields} /> : <TranslatedText value="labels.hardware.unknownPrinterType" />}
    </>
  );
}

/** A printer for receipts or orders: how it hangs on the till, or which other POS prints for it. */
export const PrinterSettingsForm = ({ device, ...form }: DeviceFormProps) => (
  <DeviceForm {...form} device={forForm(device)} Fields={Fields} isComplete={isPrinterComplete} />
);

/*
 * Sets up a network printer by typing its address, by searching for it, or by naming another POS
 * that prints for this one. Whether another POS is meant is read from the draft; whether a search
 * is open is local state and is never saved. A found address is written to the draft and closes
 * the search, which brings back the address fields with the new value. Outside editing there is no
 * switch, just the stored fields.
 */
import { useEffect, useState } from 'react';
import { SegmentedSwitch } from '@/components/controls/SegmentedSwitch';
import { TextInput } from '@/components/inputs/TextInput';
import { getActiveLanInterface } from '@/features/devices/operations/findPrinters';
import { isReceiptPrinter } from '@/features/devices/rules/printers';
import { useTranslate } from '@/translations/useTranslate';
import type { DeviceFieldsProps } from '../DeviceForm';
import { typedAddress } from '../rules/typedAddress';
import { atOtherPos, atThisPos, isAtOtherPos } from './connection';
import { OtherPosFields } from './OtherPosFields';
import { PrinterSearch } from './PrinterSearch';
import { TestPrint } from './TestPrint';
import { LastFields, useFieldStyles } from './usualFields';

/** "192.168.1._": most printers differ from this till in the last number only. */
function useAddressShape(): string {
  const [shape, setShape] = useState('');
  useEffect(() => {
    getActiveLanInterface().then(
      (own) => setShape(own ? own.ip.replace(/\d+$/, '_') : ''),
      () => {},
    );
  }, []);
  return shape;
}

/**
 * The port is parsed at each keystroke: "9100" becomes 9100, while an empty text or "0" becomes
 * null, which isPrinterComplete takes as incomplete.
 */
function AddressFields(fields: DeviceFieldsProps) {
  const { device, isEditing, change } = fields;
  const styles = useFieldStyles();
  const shape = useAddressShape();
  return (
    <>
      <TextInput
        label="labels.hardware.printerIP"
        keyboardType="numeric"
        placeholder={shape}
        value={device.ip ?? ''}
        disabled={!isEditing}
        onTextChange={(_, text) => change((draft) => ({ ...draft, ip: typedAddress(text) }))}
        style={styles.field}
        testID="printerIp"
      />
      <TextInput
        label="labels.hardware.port"
        keyboardType="numeric"
        value={String(device.tcpport ?? '')}
        disabled={!isEditing}
        onTextChange={(_, text) => change((draft) => ({ ...draft, tcpport: Number.parseInt(text, 10) || null }))}
        style={styles.port}
        testID="printerPort"
      />
      <LastFields {...fields} />
    </>
  );
}

const ElsewhereFields = (fields: DeviceFieldsProps) => (
  <>
    <OtherPosFields {...fields} />
    <TestPrint device={fields.device} />
  </>
);

/**
 * Their order is that of the switch.
 */
const MODES = [
  { value: 'manual', label: 'labels.hardware.enterIpManually' },
  { value: 'scan', label: 'labels.hardware.scanNetwork' },
  { value: 'otherPOS', label: 'labels.hardware.printToOtherPOS' },
] as const;

type Mode = (typeof MODES)[number]['value'];

/** A printer on the shop's network: its address is typed or searched, or another POS has it. */
export function NetworkFields(fields: DeviceFieldsProps) {
  const { device, isEditing, change } = fields;
  const translate = useTranslate();
  const [isSearching, setSearching] = useState(false);
  const isElsewhere = isAtOtherPos(device);
  // Has to stay below the hooks, which React needs to run in the same order on each render.
  if (!isEditing) return isElsewhere ? <ElsewhereFields {...fields} /> : <AddressFields {...fields} />;

  // Another POS is offered for receipt printers only, but a printer that is already set so keeps
  // the mode, or the switch would have no option for its value.
  const modes = MODES.filter(({ value }) => value !== 'otherPOS' || isElsewhere || isReceiptPrinter(device));
  const choose = (mode: Mode): void => {
    setSearching(mode === 'scan');
    // Typing and searching both mean a printer of this POS, so each clears the destination; the
    // address in the draft stays. Both functions take a draft and return a new one, so they are
    // passed as they are.
    change(mode === 'otherPOS' ? atOtherPos : atThisPos);
  };
  const take = (ip: string): void => {
    // Takes over the address alone; the port stays as the draft has it.
    change((draft) => ({ ...draft, ip }));
    setSearching(false);
  };
  return (
    <>
      <SegmentedSwitch<Mode>
        options={modes.map(({ value, label }) => ({ value, label: translate(label) }))}
        value={isElsewhere ? 'otherPOS' : isSearching ? 'scan' : 'manual'}
        handleChange={choose}
      />
      {isElsewhere && <ElsewhereFields {...fields} />}
      {!isElsewhere && isSearching && <PrinterSearch chosen={device.ip} choose={take} />}
      {!isElsewhere && !isSearching && <AddressFields {...fields} />}
    </>
  );
}

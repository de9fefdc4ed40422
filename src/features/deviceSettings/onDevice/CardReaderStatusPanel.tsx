/*
 * Shows the card reader, its dock and the firmware updates as three blocks, each with a state and
 * some detail lines. The store's card reader state is the source, and the props add the serial
 * number and model last known, for when no reader is connected. State words are looked up in
 * tables with a fallback, and the line builders return empty texts for what is missing, which the
 * block leaves out.
 */
import dayjs from 'dayjs';
import { ThemedText } from '@/components/text/ThemedText';
import { TranslatedText } from '@/components/text/TranslatedText';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { DATE_FORMAT } from '@/core/constants/formats';
import { useSelector } from '@/core/store/hooks';
import { isCardReaderConnected } from '@/features/devices/rules/paymentDevices';
import { isNearRequired } from '@/features/terminals/sdk/cardReader/firmware';
import type { DockState, ReaderState } from '@/features/terminals/sdk/cardReader/types';
import type { PlainTranslationKey } from '@/translations/key';
import { useTranslate } from '@/translations/useTranslate';

const useStyles = makeThemedStyles(({ sizing }) => ({
  panel: { display: 'flex', flexWrap: 'wrap', gap: sizing.spacing[50] },
  block: { display: 'flex', flexDirection: 'column', gap: sizing.spacing[10] },
}));

const H = 'labels.hardware';

/**
 * States missing here, and a missing state, show as disconnected. The dock table works the same
 * way.
 */
const CONNECTIONS: Readonly<Record<string, PlainTranslationKey>> = {
  Connected: `${H}.cardReaderConnection.connected`,
  Connecting: `${H}.cardReaderConnection.connecting`,
};
const DOCKS: Readonly<Record<string, PlainTranslationKey>> = {
  Connected: `${H}.dockConnection.connected`,
  Connecting: `${H}.dockConnection.connecting`,
  Attached: `${H}.dockConnection.attached`,
};
/**
 * A transport that isn't listed has no fallback text; its line is left out.
 */
const TRANSPORTS: Readonly<Record<string, PlainTranslationKey>> = {
  Bluetooth: `${H}.cardReaderTransport.bluetooth`,
  Usb: `${H}.cardReaderTransport.usb`,
  Dock: `${H}.cardReaderTransport.dock`,
};
/**
 * Anything not listed shows as unknown and not as up to date, so a missing check isn't passed off
 * as a good result.
 */
const UPDATES: Readonly<Record<string, PlainTranslationKey>> = {
  NoneAvailable: `${H}.firmwareStatus.upToDate`,
  DeviceUpdateAvailable: `${H}.firmwareStatus.deviceUpdateAvailable`,
  BluetoothUpdateAvailable: `${H}.firmwareStatus.bluetoothUpdateAvailable`,
  MultipleUpdatesAvailable: `${H}.firmwareStatus.multipleUpdatesAvailable`,
};

interface BlockProps {
  title: PlainTranslationKey;
  state: PlainTranslationKey;
  isUrgent?: boolean;
  /** Those that are empty aren't shown. */
  lines: readonly string[];
}

function Block({ title, state, isUrgent = false, lines }: BlockProps) {
  const styles = useStyles();
  return (
    <div className={styles.block}>
      <TranslatedText as="h3" value={title} fontWeight={700} />
      <TranslatedText value={state} fontWeight={600} accent={isUrgent ? 'error' : 'primary'} />
      {lines.filter(Boolean).map((line) => (
        <ThemedText key={line} size="sm">
          {line}
        </ThemedText>
      ))}
    </div>
  );
}

/**
 * What is remembered of the reader used last. Both fields may be missing, and their lines then
 * drop out.
 */
interface KnownReader {
  lastReaderSerial?: string;
  lastReaderModel?: string;
}

function useReaderLines(reader: ReaderState | null, known: KnownReader): string[] {
  const translate = useTranslate();
  // The remembered values step in per field: without a reader for both, and with one only for what
  // it leaves undefined.
  const { model = known.lastReaderModel, serialNumber: serial = known.lastReaderSerial, ...rest } = reader ?? {};
  const { connectionTransport = '', pinCapable, firmwareInfo, batteryInfo } = rest;
  const transport = TRANSPORTS[connectionTransport];
  // Three answers, as a reader that doesn't say whether it takes PINs mustn't be shown as one that
  // can't.
  const pins = pinCapable === undefined ? 'unknown' : pinCapable ? 'yes' : 'no';
  const { percentage, isCharging } = batteryInfo ?? {};
  const version = firmwareInfo?.firmwareVersion;
  // The order here is the order on the screen. The battery level is compared with undefined, so an
  // empty battery still shows as 0, and the charging line depends only on there being battery
  // details.
  return [
    transport ? translate(`${H}.cardReaderTransport.line`, { transport: translate(transport) }) : '',
    model ? translate(`${H}.cardReaderModel`, { model }) : '',
    serial ? translate(`${H}.cardReaderSerial`, { serial }) : '',
    reader ? translate(`${H}.cardReaderPinCapable.${pins}`) : '',
    version ? translate(`${H}.cardReaderFirmware`, { version }) : '',
    percentage === undefined ? '' : translate(`${H}.cardReaderBattery`, { percentage }),
    batteryInfo ? translate(`${H}.cardReaderCharging.${isCharging ? 'yes' : 'no'}`) : '',
  ];
}

function useDockLines(dock: DockState | null): string[] {
  const translate = useTranslate();
  const { state, dockType: type, serialNumber: serial, firmwareVersion: version } = dock ?? {};
  // Details show for a connected dock only. One that is merely attached has its state shown, but
  // no lines below it.
  if (state !== 'Connected') return [];
  return [
    type ? translate(`${H}.dockType`, { type }) : '',
    serial ? translate(`${H}.dockSerial`, { serial }) : '',
    version ? translate(`${H}.dockFirmware`, { version }) : '',
  ];
}

function useDueLine() {
  const translate = useTranslate();
  // Returns a function because the panel needs two such lines, one for the reader and one for the
  // dock, from a single translate hook.
  return (requiredDate = 0): string => {
    // A missing date becomes 0, and 0 or less means that there is no deadline to show.
    if (requiredDate <= 0) return '';
    const date = dayjs(requiredDate).format(DATE_FORMAT);
    const name = isNearRequired(requiredDate) ? 'requiredDatePassed' : 'requiredBy';
    return translate(`${H}.firmwareStatus.${name}`, { date });
  };
}

/** How the reader beside this device is, its dock, and whether their software is up to date. */
export function CardReaderStatusPanel(known: KnownReader) {
  const styles = useStyles();
  const translate = useTranslate();
  const { connectionState, dockState, firmwareUpdateState, dockFirmwareUpdateSummary, firmwareUpdateSeverity } =
    useSelector((state) => state.cardReader);
  // Only a connected reader supplies details. While it is still connecting, the block shows that
  // state together with the remembered model and serial number.
  const reader = isCardReaderConnected(connectionState) ? connectionState : null;
  const dueLine = useDueLine();
  // Without an available update the summary is dropped as a whole, so neither the dock's notice
  // nor its date appears.
  const dock = dockFirmwareUpdateSummary?.available ? dockFirmwareUpdateSummary : null;
  // The reader and dock lines come from hooks called right in the markup, so their blocks mustn't
  // become conditional: hooks have to run in the same order on each render.
  return (
    <div className={styles.panel}>
      <Block
        title={`${H}.cardReaderStatus.title`}
        state={CONNECTIONS[connectionState?.state ?? ''] ?? `${H}.cardReaderConnection.disconnected`}
        lines={useReaderLines(reader, known)}
      />
      <Block
        title={`${H}.dockStatus.title`}
        state={DOCKS[dockState?.state ?? ''] ?? `${H}.dockConnection.disconnected`}
        lines={useDockLines(dockState)}
      />
      <Block
        title={`${H}.firmwareStatus.title`}
        state={UPDATES[firmwareUpdateState?.state ?? ''] ?? `${H}.firmwareStatus.unknown`}
        isUrgent={firmwareUpdateSeverity === 'warning'}
        lines={[
          dueLine(firmwareUpdateState?.requiredDate),
          dock ? translate(`${H}.firmwareStatus.dockUpdateAvailable`) : '',
          dueLine(dock?.requiredDate),
        ]}
      />
    </div>
  );
}

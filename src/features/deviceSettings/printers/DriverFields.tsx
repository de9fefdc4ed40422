/*
 * Sets up a printer that is reached through a Windows driver, either on this computer or by way of
 * another POS. The draft's destinationCashpoint alone decides which of the two is shown, so the
 * switch keeps no state: it rewrites the draft through change, and the new draft picks the fields.
 * The local branch asks Windows for its printers only while the form is edited on desktop Windows,
 * and keeps the chosen name in deviceInfo. Name and test print follow in both branches.
 */
import { useCallback, useEffect, useState } from 'react';
import { RoundIconButton } from '@/components/buttons/RoundIconButton';
import { SegmentedSwitch } from '@/components/controls/SegmentedSwitch';
import { DropdownSelect } from '@/components/inputs/DropdownSelect';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { isDesktopWindows } from '@/core/platform/platform';
import { showToaster } from '@/core/toaster/toaster';
import { listDrvPrinters } from '@/features/printing/queue/driverPrinter';
import { useTranslate } from '@/translations/useTranslate';
import type { DeviceFieldsProps } from '../DeviceForm';
import { atOtherPos, atThisPos, isAtOtherPos } from './connection';
import { OtherPosFields } from './OtherPosFields';
import { TestPrint } from './TestPrint';
import { CodePageChoice, NameField, useFieldStyles } from './usualFields';

const useStyles = makeThemedStyles(({ sizing }) => ({
  row: { display: 'flex', alignItems: 'center', gap: sizing.spacing[30], maxWidth: '100%' },
}));

/** The printers that Windows knows; null until it has told. */
function useInstalledPrinters(isAsked: boolean) {
  // Null and an empty list mean different things below: with null a stored name is shown plainly,
  // with an empty list it is marked as not installed.
  const [names, setNames] = useState<readonly string[] | null>(null);
  const load = useCallback(async (): Promise<void> => {
    const installed = await listDrvPrinters();
    setNames(installed);
    if (installed.length === 0) showToaster('labels.hardware.noWindowsPrintersFound', { type: 'error' });
  }, []);
  // Each start of editing fetches the list anew. load has to keep its identity through
  // useCallback, or every render would ask Windows again.
  useEffect(() => {
    if (isAsked) void load();
  }, [isAsked, load]);
  return { names, load };
}

function WindowsPrinter({ device, isEditing, change }: DeviceFieldsProps) {
  const styles = useStyles();
  const { field } = useFieldStyles();
  const translate = useTranslate();
  const isAsked = isEditing && isDesktopWindows();
  const { names, load } = useInstalledPrinters(isAsked);
  const deviceInfo = device.deviceInfo || '';
  const installed = (names ?? []).map((name) => ({ value: name, label: name }));
  // What was chosen stays in sight after Windows has lost it.
  const isMissing = deviceInfo !== '' && !names?.includes(deviceInfo);
  // With "Bar" stored and only "Kitchen" installed, the options are "Bar" with the note, then
  // "Kitchen". Before the list has come, "Bar" stands alone and without the note.
  const label = names ? `${deviceInfo} (${translate('labels.hardware.printerNotInstalled')})` : deviceInfo;
  const options = isMissing ? [{ value: deviceInfo, label }, ...installed] : installed;
  return (
    <div className={styles.row}>
      <div className={field}>
        <DropdownSelect
          options={options}
          value={deviceInfo}
          disabled={!isEditing || options.length === 0}
          handleSelect={(name) => change((draft) => ({ ...draft, deviceInfo: name }))}
          textInputProps={{ label: 'labels.hardware.printer' }}
          testID="windowsPrinter"
        />
      </div>
      {isAsked && <RoundIconButton icon="refresh" label="labels.hardware.updateList" onPress={load} />}
    </div>
  );
}

/** A printer behind a driver of Windows: here, or at another POS. */
export function DriverFields(fields: DeviceFieldsProps) {
  const { device, isEditing, change } = fields;
  const translate = useTranslate();
  const isElsewhere = isAtOtherPos(device);
  // A local driver name means nothing at another POS, so it is emptied on the way there. On the
  // way back atThisPos clears the destination only, and the driver has to be chosen again.
  const choose = (isOther: boolean): void =>
    change((draft) => (isOther ? { ...atOtherPos(draft), deviceInfo: '' } : atThisPos(draft)));
  return (
    <>
      {isEditing && isDesktopWindows() && (
        <SegmentedSwitch
          options={[
            { value: false, label: translate('labels.hardware.drvThisComputer') },
            { value: true, label: translate('labels.hardware.printToOtherPOS') },
          ]}
          value={isElsewhere}
          handleChange={choose}
        />
      )}
      {isElsewhere ? (
        <OtherPosFields {...fields} />
      ) : (
        <>
          <WindowsPrinter {...fields} />
          <CodePageChoice {...fields} />
        </>
      )}
      <NameField {...fields} />
      <TestPrint device={device} />
    </>
  );
}

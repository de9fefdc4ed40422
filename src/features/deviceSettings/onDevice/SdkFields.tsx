/*
 * Shows the settings of a device that is driven through an SDK and writes the results into the
 * device draft. What differs between kinds of device comes in as parts, whose standing decides
 * whether a connection can be tried. A trial reports the installation id, which becomes the
 * draft's ip. Region, installation id and screen settings share one JSON string in deviceInfo, so
 * each write goes through withInfo to keep the others.
 */
import type { ComponentType } from 'react';
import { useState } from 'react';
import { Button } from '@/components/buttons/Button';
import { DropdownSelect } from '@/components/inputs/DropdownSelect';
import type { TextAccent } from '@/components/text/ThemedText';
import { ThemedText } from '@/components/text/ThemedText';
import { TranslatedText } from '@/components/text/TranslatedText';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { DevicePort } from '@/core/constants/enums';
import { useSelector } from '@/core/store/hooks';
import type { Device } from '@/features/devices/types';
import type { AdyenSDKDeviceInfo } from '@/features/terminals/sdk/deviceInfo';
import { parseAdyenSDKDeviceInfo } from '@/features/terminals/sdk/deviceInfo';
import type { SdkProvider } from '@/features/terminals/sdk/lifecycle';
import { resolveDefaultSoftposConfigAddress, softposRegions } from '@/features/terminals/sdk/softposRegions';
import type { TransactionUiFormState } from '@/features/terminals/sdk/transactionUi';
import {
  getTransactionUiFormState,
  mergeTransactionUiForPlatform,
  validateTransactionUiFormState,
} from '@/features/terminals/sdk/transactionUi';
import type { PlainTranslationKey } from '@/translations/key';
import type { DeviceFieldsProps } from '../DeviceForm';
import { AdyenSdkDiagnosticsModal } from './AdyenSdkDiagnosticsModal';
import { TransactionUiSettings } from './TransactionUiSettings';
import { useConnectionTrial } from './useConnectionTrial';

const useStyles = makeThemedStyles(({ sizing }) => ({
  region: { width: 320, maxWidth: '100%' },
  buttons: { display: 'flex', flexWrap: 'wrap', gap: sizing.spacing[30] },
}));

/** Whether this device can take cards that way, in the user's own words. */
export interface DeviceStanding {
  /**
   * Already translated; it is shown as it is.
   */
  text: string;
  accent: TextAccent;
  /**
   * False stops the automatic trial, disables the connection check and hides the diagnostics
   * button.
   */
  canTakeCards: boolean;
}

/** What one kind of device brings along. */
export interface SdkFormParts {
  provider: SdkProvider;
  /**
   * False leaves the address undefined, so no region is shown, tried or stored.
   */
  hasRegions: boolean;
  /**
   * A hook that SdkFields calls on each render. By React's rules, a mounted SdkFields must not be
   * given parts whose hook calls other hooks.
   */
  useStanding: () => DeviceStanding;
  /**
   * Shown only when a check started with the button fails; a failed automatic trial is just
   * logged.
   */
  failed: PlainTranslationKey;
  /** Buttons and notes of this one device. */
  More?: ComponentType<DeviceFieldsProps>;
  /** What else is kept of it. */
  noted?: () => Partial<AdyenSDKDeviceInfo>;
}

/**
 * The changed fields win and the rest of the stored info stays: a new region leaves the
 * installation id alone. A key passed as undefined would still overwrite the old value and then
 * vanish in JSON.stringify, so leave such keys out, as found does below.
 */
const withInfo = (device: Device, changed: Partial<AdyenSDKDeviceInfo>): Device => ({
  ...device,
  port: DevicePort.SDK,
  deviceInfo: JSON.stringify({ ...parseAdyenSDKDeviceInfo(device.deviceInfo), ...changed }),
});

/**
 * The default is only read here. It enters the draft when a trial reports or the user picks a
 * region.
 */
const regionOf = ({ deviceInfo }: Device): string =>
  parseAdyenSDKDeviceInfo(deviceInfo).softposConfigAddress ?? resolveDefaultSoftposConfigAddress();

/** The fields of a device that takes cards with its maker's software. Its address is the name that the maker gives it. */
export function SdkFields({ parts, ...fields }: DeviceFieldsProps & { parts: SdkFormParts }) {
  const { provider, hasRegions, useStanding, failed, More, noted = () => ({}) } = parts;
  const { device, isEditing, change } = fields;
  const styles = useStyles();
  const standing = useStanding();
  const companyLogo = useSelector((state) => state.config.companyLogo);
  const [isDiagnosing, diagnose] = useState(false);
  const address = hasRegions ? regionOf(device) : undefined;
  // Derived from the draft on each render, so there is no second copy of these settings to keep in
  // step.
  const ui = getTransactionUiFormState(device.deviceInfo);
  // Holds the translation key of the complaint, which is shown only while editing.
  const invalid = validateTransactionUiFormState(ui, device.deviceId, companyLogo);
  // A trial starts by itself once isEditing and canTakeCards are both true, and again whenever the
  // address changes while they are.
  const { testAloud, isTesting } = useConnectionTrial({
    provider,
    address,
    isPossible: isEditing && standing.canTakeCards,
    failed,
    // Runs with '' when a trial starts and again with its result, unless the region changed in
    // between. For 'X1' both ip and installationId become 'X1'; for '' the ip is emptied, which
    // brings back the hint about saving, while the installationId noted earlier stays.
    found: (installationId) =>
      change((draft) => ({
        ...withInfo(draft, {
          provider,
          ...(installationId ? { installationId, ...noted() } : {}),
          ...(address ? { softposConfigAddress: address } : {}),
        }),
        ip: installationId,
      })),
  });
  // Builds on the draft that change hands in, not on ui from this render, so an edit doesn't undo
  // what has reached the draft since.
  const changeUi = (changed: Partial<TransactionUiFormState>): void =>
    change((draft) => {
      const { transactionUi } = parseAdyenSDKDeviceInfo(draft.deviceInfo);
      const form = { ...getTransactionUiFormState(draft.deviceInfo), ...changed };
      // withInfo merges the top level only and replaces transactionUi as a whole. Whatever should
      // survive of the stored settings has to be in the merged result, hence the stored object
      // goes in beside the form.
      return withInfo(draft, { transactionUi: mergeTransactionUiForPlatform(transactionUi, form, draft.deviceId) });
    });
  return (
    <>
      {address && (
        <div className={styles.region}>
          <DropdownSelect
            options={softposRegions}
            translateOptions
            value={address as (typeof softposRegions)[number]['value']}
            disabled={!isEditing}
            handleSelect={(softposConfigAddress) => change((draft) => withInfo(draft, { softposConfigAddress }))}
            textInputProps={{ label: 'labels.hardware.cloudServer' }}
          />
        </div>
      )}
      <ThemedText accent={standing.accent} fontWeight={600} testID="standing">
        {standing.text}
      </ThemedText>
      <div className={styles.buttons}>
        {isEditing && (
          <Button
            type="secondary"
            label="labels.hardware.checkConnection"
            loading={isTesting}
            disabled={!standing.canTakeCards}
            onPress={testAloud}
          />
        )}
        {standing.canTakeCards && (
          <Button type="secondary" label="labels.hardware.runDiagnostics" onPress={() => diagnose(true)} />
        )}
      </div>
      {More && <More {...fields} />}
      {isEditing && !(device.ip && standing.canTakeCards) && (
        <TranslatedText value="labels.hardware.transactionUi.saveBlockedHint" size="sm" accent="secondary" />
      )}
      <TransactionUiSettings value={ui} deviceId={device.deviceId} disabled={!isEditing} change={changeUi} />
      {isEditing && invalid && <TranslatedText value={invalid} accent="error" />}
      {isDiagnosing && (
        <AdyenSdkDiagnosticsModal provider={provider} softposConfigAddress={address} onClose={() => diagnose(false)} />
      )}
    </>
  );
}

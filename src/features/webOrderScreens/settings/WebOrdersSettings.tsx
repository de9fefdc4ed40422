/*
 * Lists the till's settings for web orders as dropdowns, switches and a number field. Each control
 * shows the value held in the store and saves through useSaving under its own keyword, so a choice
 * becomes visible once the store has it. Only the number field keeps a local copy, because typing
 * needs one; it saves on leaving the field and goes back to the stored value on failure. Two
 * controls depend on others' values: automatic acceptance on the till's configuration, the
 * interval on the sound being on.
 */
import { useState } from 'react';
import { DropdownSelect } from '@/components/inputs/DropdownSelect';
import { NumberInput } from '@/components/inputs/NumberInput';
import { LabelledSwitch } from '@/components/rows/LabelledSwitch';
import { TranslatedText } from '@/components/text/TranslatedText';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { useSelector } from '@/core/store/hooks';
import { useSetting } from '@/features/config/useSetting';
import { WebOrderAutoAcceptConf, WebOrderInvoiceCloseTriggerType } from '@/features/webOrders/rules/orderStates';
import {
  getPaidInvoiceCloseTrigger,
  getSortingBasis,
  shouldPlayNotificationSound,
  shouldPrintTempReceiptOnConfirm,
  shouldShowFinishedOrders,
  shouldShowSalepointName,
} from '@/features/webOrders/selectors';
import type { PlainTranslationKey } from '@/translations/key';
import { useTranslate } from '@/translations/useTranslate';
import { SORTINGS } from '../rules/sortings';
import { useSaving } from './useSaving';

/**
 * In seconds, the unit shown beside the field, so at most five minutes.
 */
const LONGEST_INTERVAL = 300;

/**
 * The constant assertion keeps each label a literal, which the options' type needs to check it as
 * a translation key.
 */
const CLOSE_TRIGGERS = [
  { value: WebOrderInvoiceCloseTriggerType.never, label: 'labels.webOrders.closePaidInvoiceNever' },
  { value: WebOrderInvoiceCloseTriggerType.onConfirm, label: 'labels.webOrders.closePaidInvoiceOnConfirm' },
  { value: WebOrderInvoiceCloseTriggerType.onPickedUp, label: 'labels.webOrders.closePaidInvoiceOnPickedUp' },
  { value: WebOrderInvoiceCloseTriggerType.onReady, label: 'labels.webOrders.closePaidInvoiceOnReady' },
] as const;

const AUTO_ACCEPT = [
  { value: WebOrderAutoAcceptConf.never, label: 'labels.webOrders.never' },
  { value: WebOrderAutoAcceptConf.fullyPaid, label: 'labels.webOrders.fullyPaidOrders' },
  { value: WebOrderAutoAcceptConf.all, label: 'labels.webOrders.allOrders' },
] as const;

const useStyles = makeThemedStyles(({ sizing }) => ({
  settings: { display: 'flex', flexDirection: 'column', gap: sizing.spacing[30] },
}));

/**
 * The keyword names the setting to save and serves as the test id too.
 */
interface ChoiceProps {
  keyword: string;
  label: PlainTranslationKey;
  options: readonly { value: number; label: PlainTranslationKey }[];
  value: number;
}

/**
 * Holds no choice of its own: after a failed save the dropdown still shows the stored value.
 * Choosing the value already in force sends nothing, and the dropdown is locked while a save is
 * running.
 */
function Choice({ keyword, label, options, value }: ChoiceProps) {
  const { save, isSaving } = useSaving(keyword);
  return (
    <DropdownSelect
      translateOptions
      options={options}
      value={value}
      disabled={isSaving}
      handleSelect={(intValue) => intValue !== value && save({ intValue })}
      textInputProps={{ label }}
      testID={keyword}
    />
  );
}

interface SwitchProps {
  keyword: string;
  label: PlainTranslationKey;
  value: boolean;
  /** Goes along in the same entry. */
  intValue?: number;
}

/**
 * Saves the flag, together with a number if one was given.
 */
function Switch({ keyword, label, value, intValue }: SwitchProps) {
  const { save, isSaving } = useSaving(keyword);
  // Compared with undefined and not by truthiness, so that a 0 still goes along: intValue 0 gives
  // an entry with intValue 0 and the flag, while no intValue gives the flag alone.
  const entry = intValue === undefined ? {} : { intValue };
  return (
    <LabelledSwitch
      label={label}
      value={value}
      loading={isSaving}
      onValueChange={(booleanValue) => save({ ...entry, booleanValue })}
    />
  );
}

/**
 * Zero is shown as an empty field. The way back agrees, since Number('') is 0: leaving an empty
 * field untouched is no change.
 */
const textOf = (seconds: number): string => (seconds ? String(seconds) : '');

function SoundInterval({ stored }: { stored: number }) {
  const translate = useTranslate();
  const { save, isSaving } = useSaving('webOrderNotificationInterval');
  // The stored value is taken only on mounting. The parent uses the interval as key, so a newly
  // stored one mounts the field again with the right text.
  const [text, setText] = useState(textOf(stored));
  // With 30 stored, typing 45 saves 45, and if that fails the text returns to '30'. Emptying the
  // field saves 0. Text that comes to the same number, such as '030', is not sent.
  const keep = async () => {
    if (Number(text) !== stored && !(await save({ intValue: Number(text) }))) setText(textOf(stored));
  };
  return (
    <NumberInput
      label="labels.webOrders.notificationSoundRepeatInterval"
      hintMessage={translate('labels.webOrders.notificationSoundRepeatIntervalHint')}
      value={text}
      allowDecimal={false}
      allowNegative={false}
      maxValue={LONGEST_INTERVAL}
      disabled={isSaving}
      onTextChange={(_, typed) => setText(typed)}
      onBlur={() => void keep()}
      right={translate('labels.kds.secondsAbbreviation')}
    />
  );
}

/** How this till deals with web orders. */
export function WebOrdersSettings() {
  const styles = useStyles();
  const mayAccept = useSelector((state) => state.config.shouldAutoAcceptWebOrders);
  // Used twice: as the number field's value, and in the entry that the sound switch saves, so that
  // switching the sound carries the interval with it.
  const interval = useSetting('webOrderNotificationInterval');
  const hasSound = useSelector(shouldPlayNotificationSound);
  return (
    <div className={styles.settings}>
      <TranslatedText as="h3" value="labels.webOrders.otherSettings" fontWeight={600} />
      <Choice
        keyword="webOrdersSortingBasis"
        label="labels.webOrders.sort"
        options={SORTINGS}
        value={useSelector(getSortingBasis)}
      />
      <Choice
        keyword="webOrdersPaidInvoiceCloseTrigger"
        label="labels.webOrders.closePaidInvoiceWhen"
        options={CLOSE_TRIGGERS}
        value={useSelector(getPaidInvoiceCloseTrigger)}
      />
      {mayAccept && <AutoAccept />}
      <Switch
        keyword="webOrdersShowFinishedOrders"
        label="labels.webOrders.showFinishedOrders"
        value={useSelector(shouldShowFinishedOrders)}
      />
      <Switch
        keyword="webOrdersShowSalepointName"
        label="labels.webOrders.showSalepointName"
        value={useSelector(shouldShowSalepointName)}
      />
      <Switch
        keyword="autoCloseWebOrders"
        label="labels.webOrders.autoCloseWebOrders"
        value={useSetting('autoCloseWebOrders')}
      />
      <Switch
        keyword="webOrderPrintOnConfirm"
        label="labels.webOrders.printTempBillOnConfirm"
        value={useSelector(shouldPrintTempReceiptOnConfirm)}
      />
      <Switch
        keyword="webOrderNotificationSound"
        label="labels.webOrders.playNotificationSound"
        value={hasSound}
        intValue={interval}
      />
      {hasSound && <SoundInterval key={interval} stored={interval} />}
    </div>
  );
}

/**
 * A component of its own because it is shown only under a condition and calls a hook. Called
 * behind that condition in the parent, the hook would change the order of hooks between renders,
 * which React doesn't allow.
 */
const AutoAccept = () => (
  <Choice
    keyword="autoAcceptWebOrder"
    label="labels.webOrders.autoAccept"
    options={AUTO_ACCEPT}
    value={useSetting('autoAcceptWebOrder')}
  />
);

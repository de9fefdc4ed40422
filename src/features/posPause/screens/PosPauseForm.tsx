/*
 * Offers three ways to set the same thing, the end of a pause: a chip with a usual length, a
 * number of minutes, or a date and time. The form holds no state of its own; each input reports to
 * the pause length handed in, and all of them show what comes back from it. An empty end time
 * stands for a pause without a planned end, and the hint at the bottom tells which of the two
 * applies.
 */
import dayjs from 'dayjs';
import { Button } from '@/components/buttons/Button';
import { NumberInput } from '@/components/inputs/NumberInput';
import { DateTimePickerInput } from '@/components/pickers/DateTimePickerInput';
import { TranslatedText } from '@/components/text/TranslatedText';
import { DeviceType, useDeviceType } from '@/components/theme/deviceType';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { useTranslate } from '@/translations/useTranslate';
import { formatPauseEnd, LONGEST_PAUSE_MINUTES, PAUSE_MINUTE_INTERVAL, QUICK_PAUSE_MINUTES } from '../rules/pauseEnd';
import type { PauseLength } from '../usePauseLength';

/**
 * On a mobile the two fields stand below each other and take their width from the column;
 * elsewhere they share a row at fixed widths.
 */
const useStyles = makeThemedStyles(({ sizing }, isMobile: boolean) => ({
  form: { display: 'flex', flexDirection: 'column', gap: sizing.spacing[30] },
  chips: { display: 'flex', flexWrap: 'wrap', gap: sizing.spacing[20] },
  fields: { display: 'flex', flexDirection: isMobile ? 'column' : 'row', gap: sizing.spacing[30] },
  minutes: { width: isMobile ? undefined : 160 },
  end: { width: isMobile ? undefined : 320 },
}));

interface PosPauseFormProps {
  /**
   * Values and handlers come together from the parent, so the form can't drift from what the
   * parent will send.
   */
  length: PauseLength;
  /**
   * Blocks the chips, the minutes and the picker alike.
   */
  disabled: boolean;
}

/** How long the pause is planned to last. */
export function PosPauseForm({ length, disabled }: PosPauseFormProps) {
  const styles = useStyles(useDeviceType() === DeviceType.Mobile);
  const translate = useTranslate();
  const { endTime, minutesText, activeMinutes, applyQuickMinutes, changeMinutes, submitEndTime, clear } = length;
  // The look and aria-pressed follow from the same flag, so what is seen and what is read aloud
  // agree. A length that no chip offers, such as 45 minutes, leaves the minute chips unlit.
  const lookOf = (isChosen: boolean) => ({
    type: isChosen ? ('primary' as const) : ('secondary' as const),
    size: 'small' as const,
    'aria-pressed': isChosen,
    disabled,
  });
  // Chips below 60 are named in minutes, the others in hours: 30 gives 30 minutes, 120 gives 2
  // hours. A new length of 90 would read 1.5 hours. These labels are translated here already,
  // hence translateLabel is off. The minutes field accepts whole numbers from 1 to 1440, finer
  // than the picker's steps of 5. The hint names the day when the end isn't today: 60 minutes
  // chosen at 23:30 end at 00:30, shown with the date.
  return (
    <div className={styles.form}>
      <div className={styles.chips}>
        <Button {...lookOf(!endTime)} label="labels.posPause.noEndTime" onPress={clear} testID="noPauseEnd" />
        {QUICK_PAUSE_MINUTES.map((minutes) => (
          <Button
            key={minutes}
            {...lookOf(activeMinutes === minutes)}
            translateLabel={false}
            label={
              minutes < 60
                ? translate('labels.nMinutes', { minutes })
                : translate('labels.posPause.nHours', { hours: minutes / 60 })
            }
            onPress={() => applyQuickMinutes(minutes)}
            testID={`pauseMinutes-${minutes}`}
          />
        ))}
      </div>
      <div className={styles.fields}>
        <NumberInput
          label="labels.posPause.pauseLengthMinutes"
          value={minutesText}
          onTextChange={(_name, text) => changeMinutes(text)}
          allowDecimal={false}
          allowNegative={false}
          minValue={1}
          maxValue={LONGEST_PAUSE_MINUTES}
          disabled={disabled}
          style={styles.minutes}
          testID="pauseMinutes"
        />
        <DateTimePickerInput
          label="labels.posPause.pauseEndTime"
          value={endTime}
          pickerMode="datetime"
          pickerProps={{
            pickerMode: 'datetime',
            title: 'labels.posPause.pauseEndTime',
            minuteInterval: PAUSE_MINUTE_INTERVAL,
            minimumDate: dayjs(),
          }}
          clearable
          onClear={clear}
          onSubmit={submitEndTime}
          disabled={disabled}
          style={styles.end}
          testID="pauseEnd"
        />
      </div>
      {endTime ? (
        <TranslatedText
          value="labels.posPause.endTimeHint"
          i18nOptions={{ time: formatPauseEnd(endTime) }}
          size="sm"
          accent="secondary"
          fontStyle="italic"
        />
      ) : (
        <TranslatedText value="labels.posPause.noEndTimeHint" size="sm" accent="secondary" fontStyle="italic" />
      )}
    </div>
  );
}

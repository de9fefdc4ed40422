/*
 * Edits the payment screen that the maker's software shows, passing each change on as a partial
 * object. The logo and the duration of the success screen are offered on every platform, the
 * settings for the tap mark only on Android. There the device id decides between the card reader's
 * positions and the tap mark together with the kiosk section. No state is held here: an edit shows
 * once the caller passes the new value down.
 */
import { SettingSwitchRow } from '@/components/rows/SettingSwitchRow';
import { TranslatedText } from '@/components/text/TranslatedText';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { platformName } from '@/core/platform/platform';
import type { TapStyle } from '@/features/terminals/sdk/transactionUi';
import {
  cardReaderPositions,
  hasReader,
  SUCCESS_SCREEN_DURATION_OPTIONS,
  tapPositions,
} from '@/features/terminals/sdk/transactionUi';
import { useTranslate } from '@/translations/useTranslate';
import { Choice, NumberChoice } from '../fields/Choice';
import { KioskModeSettings } from './KioskModeSettings';
import { MarkChoice } from './MarkChoice';
import type { TransactionUiProps } from './types';

const useStyles = makeThemedStyles(({ sizing }) => ({
  section: { display: 'flex', alignSelf: 'stretch', flexDirection: 'column', gap: sizing.spacing[30] },
}));

const LABELS = 'labels.hardware.transactionUi';

/**
 * Look and position leave in one change, because MarkChoice may have to replace the position along
 * with the look; sent apart, they could briefly be a pair that doesn't match. The cast on the
 * position is for the compiler only and checks nothing at run time. The kiosk settings sit in here
 * too, so a device with a reader doesn't get them.
 */
function TapMark({ value, disabled, change }: TransactionUiProps) {
  return (
    <>
      <TranslatedText as="h3" value={`${LABELS}.tapIndicatorTitle`} fontWeight={600} />
      <MarkChoice
        labels={{ style: `${LABELS}.tapIndicatorStyle`, position: `${LABELS}.tapIndicatorPosition` }}
        positions={tapPositions}
        style={value.tapIndicatorStyle}
        position={value.tapIndicatorPosition as (typeof tapPositions)[TapStyle][number]}
        disabled={disabled}
        choose={(tapIndicatorStyle, tapIndicatorPosition) => change({ tapIndicatorStyle, tapIndicatorPosition })}
      />
      <KioskModeSettings value={value} disabled={disabled} change={change} />
    </>
  );
}

/**
 * A reader has a position but no look to choose, so a plain Choice is enough. The labels are built
 * from the position names: each entry added to cardReaderPositions needs a translation of the same
 * name.
 */
function ReaderMark({ value, disabled, change }: TransactionUiProps) {
  return (
    <>
      <TranslatedText as="h3" value={`${LABELS}.cardReaderTapIndicatorTitle`} fontWeight={600} />
      <Choice
        label={`${LABELS}.cardReaderTapIndicatorPosition`}
        options={cardReaderPositions.map((position) => ({
          value: position,
          label: `${LABELS}.cardReaderPositions.${position}` as const,
        }))}
        value={value.cardReaderTapIndicatorPosition}
        disabled={disabled}
        choose={(cardReaderTapIndicatorPosition) => change({ cardReaderTapIndicatorPosition })}
      />
    </>
  );
}

/** How the maker's own payment screen looks on this device. */
export function TransactionUiSettings({ deviceId, ...settings }: TransactionUiProps & { deviceId: number }) {
  const styles = useStyles();
  const translate = useTranslate();
  // settings stays whole so that it can be spread into Mark below; deviceId was taken out before,
  // as neither mark component has a prop for it.
  const { value, disabled, change } = settings;
  // Picks one of two components defined at module level, so a plain render keeps the mounted one
  // and its state. Switching between them mounts the other afresh, and the kiosk section then
  // starts from its first state again.
  const Mark = hasReader(deviceId) ? ReaderMark : TapMark;
  return (
    <section className={styles.section}>
      <TranslatedText as="h2" value={`${LABELS}.title`} type="title" size="lg" />
      <SettingSwitchRow
        label={`${LABELS}.sendMerchantLogo`}
        hint={`${LABELS}.logoHelpAndroid`}
        isSelected={value.sendMerchantLogo}
        disabled={disabled}
        handleChange={(sendMerchantLogo) => change({ sendMerchantLogo })}
      />
      <NumberChoice
        label={`${LABELS}.successScreenDuration`}
        unit={translate('labels.kds.secondsAbbreviation')}
        options={SUCCESS_SCREEN_DURATION_OPTIONS}
        value={value.successScreenDurationSec}
        disabled={disabled}
        choose={(successScreenDurationSec) => change({ successScreenDurationSec })}
      />
      {platformName === 'android' && <Mark {...settings} />}
      <TranslatedText value={`${LABELS}.darkModeInfo`} size="sm" accent="secondary" />
    </section>
  );
}

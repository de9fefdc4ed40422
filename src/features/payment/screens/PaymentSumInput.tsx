import { useState } from 'react';
import { Button } from '@/components/buttons/Button';
import { RoundIconButton } from '@/components/buttons/RoundIconButton';
import { PinPad } from '@/components/controls/PinPad';
import { TextInput } from '@/components/inputs/TextInput';
import type { TextAccent } from '@/components/text/ThemedText';
import { ThemedText } from '@/components/text/ThemedText';
import { TranslatedText } from '@/components/text/TranslatedText';
import { cx } from '@/components/theme/cx';
import { DeviceType, useDeviceType } from '@/components/theme/deviceType';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { PaymentTypeId } from '@/core/constants/enums';
import { getNumpadCashBills, sumWithCurrencyString } from '@/core/utils/money';
import { numberToFixed } from '@/core/utils/numbers';
import type { PlainTranslationKey } from '@/translations/key';
import type { EnteredSum } from '../rules/sumKeys';
import { withBanknote, withKey } from '../rules/sumKeys';
import type { PaymentAmounts, PaymentType } from '../types';
import { useOpeningPress } from './useOpeningPress';

const KEYS = [
  [1, 2, 3],
  [4, 5, 6],
  [7, 8, 9],
  ['.', 0, 'backspace'],
];
const LONGEST_INFO = 50;

const useStyles = makeThemedStyles(({ colors, sizing }, deviceType: DeviceType) => {
  const isMobile = deviceType === DeviceType.Mobile;
  const { spacing, borderRadius } = sizing;
  // As between the keys.
  const gap = spacing[isMobile ? 20 : 10];
  return {
    column: { display: 'flex', flexDirection: 'column', gap: spacing[isMobile ? 25 : 40] },
    box: {
      display: 'grid',
      gridTemplateColumns: '1fr 1fr auto',
      alignItems: 'stretch',
      gap: spacing[10],
      border: `1px solid ${colors.border.medium}`,
      borderRadius: borderRadius.lg,
      padding: spacing[10],
      minHeight: isMobile ? 64 : 88,
      background: colors.backgroundColors.lighter,
    },
    part: {
      display: 'flex',
      flexDirection: 'column',
      justifyContent: 'center',
      minWidth: 0,
      borderRadius: borderRadius.md,
      padding: `0 ${spacing[30]}px`,
    },
    sum: { alignSelf: 'start', minHeight: '1.2em', borderRadius: borderRadius.sm, padding: '0 4px', margin: '0 -4px' },
    /** As a selected text: the next key takes its place. */
    replaced: { background: colors.backgroundColors.secondaryOnBody },
    change: { background: colors.backgroundColors.successLight },
    clear: { alignSelf: 'center', marginInline: spacing[10] },
    pad: {
      display: 'flex',
      flexDirection: isMobile ? 'column' : 'row',
      gap,
      height: isMobile ? undefined : 'clamp(242px, 44vh, 440px)',
    },
    keys: { flex: 1 },
    notes: {
      display: 'grid',
      flex: isMobile ? undefined : '0 0 22%',
      gridTemplateColumns: isMobile ? 'repeat(4, 1fr)' : '1fr',
      gap,
    },
    note: { height: 'auto', minHeight: 44, borderRadius: borderRadius.lg, paddingInline: spacing[20] },
  };
});

interface FigureProps {
  label: PlainTranslationKey;
  text: string;
  accent?: TextAccent;
  style?: string;
  textStyle?: string;
  testID: string;
}

function Figure({ label, text, accent, style, textStyle, testID }: FigureProps) {
  const styles = useStyles(useDeviceType());
  return (
    <div className={cx(styles.part, style)}>
      <TranslatedText value={label} size="sm" accent={accent ?? 'secondary'} />
      <ThemedText
        type="title"
        size="3xl"
        fontWeight={700}
        lineHeight={1.2}
        accent={accent}
        numberOfLines={1}
        style={textStyle}
        testID={testID}
      >
        {text}
      </ThemedText>
    </div>
  );
}

const money = (sum: number): string => sumWithCurrencyString(numberToFixed(sum));

/** The change, or what is still missing. */
function Rest({ toPay, toPayBack }: Pick<PaymentAmounts, 'toPay' | 'toPayBack'>) {
  const styles = useStyles(useDeviceType());
  if (toPayBack > 0) {
    return (
      <Figure
        label="labels.cashPayment.returnPayment"
        text={money(toPayBack)}
        accent="onSuccessLightBackground"
        style={styles.change}
        testID="toPayBack"
      />
    );
  }
  return toPay > 0 ? (
    <Figure label="labels.cashPayment.morePayment" text={money(toPay)} accent="primaryMuted" testID="toPayMissing" />
  ) : (
    <span />
  );
}

interface PaymentSumInputProps {
  paymentType: PaymentType;
  mayChange: boolean;
  sum: string;
  setSum: (sum: string) => void;
  info: string;
  setInfo: (info: string) => void;
  amounts: PaymentAmounts;
}

/** What the guest hands over, with the keys to enter it and the notes that it is mostly made of. */
export function PaymentSumInput({ paymentType, mayChange, sum, setSum, info, setInfo, amounts }: PaymentSumInputProps) {
  const styles = useStyles(useDeviceType());
  const [isReplaced, setReplaced] = useState(true);
  const openingPress = useOpeningPress();
  const enter = (entered: EnteredSum) => {
    setReplaced(entered.isReplaced);
    setSum(entered.text);
  };
  const entered = { text: sum, isReplaced };
  return (
    <div className={styles.column} {...openingPress}>
      {paymentType.additionalInfo && (
        <TextInput
          label="labels.info.title"
          value={info}
          maxLength={LONGEST_INFO}
          onTextChange={(_, text) => setInfo(text)}
          rightIcon={info ? 'close' : undefined}
          rightIconPress={() => setInfo('')}
          testID="additionalInfoInput"
        />
      )}
      <div className={styles.box} aria-live="polite">
        <Figure
          label="labels.payment.paymentSum"
          text={sum}
          textStyle={cx(styles.sum, isReplaced && mayChange && styles.replaced)}
          testID="amountInputText"
        />
        <Rest {...amounts} />
        {mayChange && (
          <RoundIconButton
            icon="close"
            label="labels.button.clearAll"
            style={styles.clear}
            onPress={() => enter(withKey(entered, ''))}
            testID="amountInputClearButton"
          />
        )}
      </div>
      {mayChange && (
        <div className={styles.pad}>
          <PinPad buttons={KEYS} onButtonPress={(key) => enter(withKey(entered, key))} containerStyle={styles.keys} />
          {paymentType.paymentTypeId === PaymentTypeId.cash && (
            <div className={styles.notes}>
              {getNumpadCashBills().map((note) => (
                <Button
                  key={note}
                  type="secondary"
                  translateLabel={false}
                  label={sumWithCurrencyString(note)}
                  style={styles.note}
                  onPress={() => enter(withBanknote(entered, Number.parseInt(note, 10)))}
                  testID={`pinPadCurrencyBtn${note}`}
                />
              ))}
            </div>
          )}
        </div>
      )}
    </div>
  );
}

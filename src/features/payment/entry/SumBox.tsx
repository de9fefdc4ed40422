import type { ReactNode } from 'react';
import { RoundIconButton } from '@/components/buttons/RoundIconButton';
import type { TextAccent } from '@/components/text/ThemedText';
import { ThemedText } from '@/components/text/ThemedText';
import { TranslatedText } from '@/components/text/TranslatedText';
import { cx } from '@/components/theme/cx';
import { DeviceType, useDeviceType } from '@/components/theme/deviceType';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { moneyText } from '@/core/utils/money';
import type { PlainTranslationKey } from '@/translations/key';
import type { EnteredSum } from '../rules/sumKeys';
import { withKey } from '../rules/sumKeys';
import type { PaymentAmounts } from '../types';
import { SumKeyboard } from './SumKeyboard';

const useStyles = makeThemedStyles(({ colors, sizing }, isMobile: boolean) => {
  const { spacing, borderRadius } = sizing;
  return {
    box: {
      display: 'grid',
      // Halves, unless the change needs more: it is never cut.
      gridTemplateColumns: 'minmax(0, 1fr) minmax(max-content, 1fr) auto',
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
      position: 'relative',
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
  };
});

const useBoxStyles = () => useStyles(useDeviceType() === DeviceType.Mobile);

interface FigureProps {
  label: PlainTranslationKey;
  text: string;
  accent?: TextAccent;
  style?: string;
  textStyle?: string;
  testID: string;
  children?: ReactNode;
}

function Figure({ label, text, accent, style, textStyle, testID, children }: FigureProps) {
  const styles = useBoxStyles();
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
      {children}
    </div>
  );
}

interface RestProps {
  amounts: PaymentAmounts;
  entered: number;
}

/** The change, or what is still missing; without change, what is taken of a sum that is too large. */
function Rest({ amounts: { currentPayment, toPay, toPayBack }, entered }: RestProps) {
  const styles = useBoxStyles();
  if (entered > currentPayment) {
    return <Figure label="labels.payment.toPay" text={moneyText(currentPayment)} testID="takenOfSum" />;
  }
  if (toPayBack > 0) {
    return (
      <Figure
        label="labels.cashPayment.returnPayment"
        text={moneyText(toPayBack)}
        accent="onSuccessLightBackground"
        style={styles.change}
        testID="toPayBack"
      />
    );
  }
  return toPay > 0 ? (
    <Figure
      label="labels.cashPayment.morePayment"
      text={moneyText(toPay)}
      accent="primaryMuted"
      testID="toPayMissing"
    />
  ) : (
    <span />
  );
}

interface SumBoxProps {
  /** When it was only proposed, the next key begins a new one. */
  entered: EnteredSum;
  amounts: PaymentAmounts;
  /** Missing where the sum can't be changed. */
  enter?: (sum: EnteredSum) => void;
}

/** The sum of the payment, and what follows from it. */
export function SumBox({ entered, amounts, enter }: SumBoxProps) {
  const styles = useBoxStyles();
  return (
    <div className={styles.box} aria-live="polite">
      <Figure
        label="labels.payment.paymentSum"
        text={entered.text}
        textStyle={cx(styles.sum, entered.isReplaced && enter && styles.replaced)}
        testID="amountInputText"
      >
        {enter && <SumKeyboard entered={entered} enter={enter} />}
      </Figure>
      <Rest amounts={amounts} entered={Number.parseFloat(entered.text) || 0} />
      {enter && (
        <RoundIconButton
          icon="close"
          label="labels.button.clearAll"
          style={styles.clear}
          onPress={() => enter(withKey(entered, ''))}
          testID="amountInputClearButton"
        />
      )}
    </div>
  );
}

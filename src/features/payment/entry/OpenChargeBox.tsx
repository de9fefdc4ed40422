import { useState } from 'react';
import { Button } from '@/components/buttons/Button';
import { ThemedText } from '@/components/text/ThemedText';
import { TranslatedText } from '@/components/text/TranslatedText';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import type { PlainTranslationKey } from '@/translations/key';

const useStyles = makeThemedStyles(({ colors, sizing: { spacing, borderRadius } }) => ({
  box: {
    display: 'flex',
    flexDirection: 'column',
    alignItems: 'flex-start',
    gap: spacing[30],
    border: `1px solid ${colors.border.error}`,
    borderRadius: borderRadius.lg,
    padding: spacing[40],
    background: colors.backgroundColors.lighter,
  },
  choice: { display: 'flex', flexWrap: 'wrap', gap: spacing[20] },
}));

interface OpenChargeBoxProps {
  /** What was asked for and has had no answer, and what the cashier does now. */
  text: string;
  /** Read before the bill is paid another way. */
  warning: PlainTranslationKey;
  /** What the cashier says is so by going on. */
  claim: PlainTranslationKey;
  onPayAnotherWay: () => void;
}

/** Nobody knows whether somebody has been charged for this bill. Asking again is up to the view around it. */
export function OpenChargeBox({ text, warning, claim, onPayAnotherWay }: OpenChargeBoxProps) {
  const styles = useStyles();
  const [isAsking, ask] = useState(false);
  return (
    <section className={styles.box} data-testid="openCharge">
      <ThemedText textAlign="start" fontWeight={700}>
        {text}
      </ThemedText>
      {isAsking ? (
        <>
          <TranslatedText textAlign="start" value={warning} accent="error" />
          <div className={styles.choice}>
            <Button type="errorPrimary" label={claim} onPress={onPayAnotherWay} testID="payAnotherWayConfirm" />
            <Button type="text" label="labels.button.cancel" onPress={() => ask(false)} testID="payAnotherWayCancel" />
          </div>
        </>
      ) : (
        <Button type="text" label="labels.gifto.payAnotherWay" onPress={() => ask(true)} testID="payAnotherWay" />
      )}
    </section>
  );
}

/*
 * Asks for a tip on top of a payment, as a percentage or as a typed sum, and shows what the total
 * comes to. The chosen percentage and the typed text are the only state; the tip and the total are
 * worked out from them on each render, so the lines shown and the value confirmed can't differ.
 * Confirming hands the tip to the caller, and leaving by any other way hands over zero.
 */
import { useState } from 'react';
import { Button } from '@/components/buttons/Button';
import { RoundIconButton } from '@/components/buttons/RoundIconButton';
import { FadeModal } from '@/components/dialogs/FadeModal';
import { NumberInput } from '@/components/inputs/NumberInput';
import { SelectableListItem } from '@/components/lists/SelectableListItem';
import { ThemedText } from '@/components/text/ThemedText';
import { TranslatedText } from '@/components/text/TranslatedText';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { useSelector } from '@/core/store/hooks';
import { moneyText } from '@/core/utils/money';
import { roundMoney } from '@/core/utils/numbers';
import type { PlainTranslationKey } from '@/translations/key';
import { useTranslate } from '@/translations/useTranslate';

/**
 * Whole percents of the payment. Each is also the React key and part of the test id of its item,
 * so the values have to be distinct.
 */
const PERCENTAGES = [0, 10, 15, 20];

const useStyles = makeThemedStyles(({ colors, sizing }) => ({
  page: { display: 'flex', flex: 1, flexDirection: 'column', minHeight: 0, background: colors.backgroundColors.body },
  header: {
    display: 'flex',
    flexShrink: 0,
    alignItems: 'center',
    gap: sizing.spacing[40],
    padding: `${sizing.spacing[30]}px ${sizing.spacing[40]}px`,
    background: colors.backgroundColors.primaryDark,
  },
  back: { borderColor: 'transparent', background: 'transparent', color: colors.font.white },
  content: {
    display: 'flex',
    flex: 1,
    flexDirection: 'column',
    alignSelf: 'center',
    gap: sizing.spacing[40],
    width: '100%',
    maxWidth: 760,
    minHeight: 0,
    padding: sizing.spacing[40],
    overflowY: 'auto',
  },
  percentages: {
    display: 'grid',
    gridTemplateColumns: 'repeat(auto-fit, minmax(155px, 1fr))',
    gap: sizing.spacing[20],
  },
  sums: { display: 'flex', flexDirection: 'column', gap: sizing.spacing[20] },
  line: { display: 'flex', justifyContent: 'space-between' },
  footer: {
    display: 'flex',
    flexShrink: 0,
    alignSelf: 'center',
    width: '100%',
    maxWidth: 760,
    padding: sizing.spacing[40],
  },
}));

function SumLine({ label, sum, isTotal }: { label: PlainTranslationKey; sum: number; isTotal?: boolean }) {
  const styles = useStyles();
  const look = isTotal ? ({ size: 'xl', fontWeight: 700 } as const) : {};
  return (
    <div className={styles.line}>
      <TranslatedText value={label} {...look} />
      <ThemedText {...look}>{moneyText(sum)}</ThemedText>
    </div>
  );
}

interface TipSelectionModalProps {
  /**
   * The sum before the tip; the tip is added here for display only, and the caller gets the two
   * apart.
   */
  paymentAmount: number;
  /**
   * Takes a sum of money, not a percentage.
   */
  confirmTip: (tip: number) => void;
}

/** The guest chooses a tip before the card is charged. Every way out of here starts the payment. */
export function TipSelectionModal({ paymentAmount, confirmTip }: TipSelectionModalProps) {
  const styles = useStyles();
  const translate = useTranslate();
  const currency = useSelector((state) => state.config.defaultCurrency.currencyCode);
  // Null means that the guest types a sum. It starts at 0, so pressing start straight away
  // confirms no tip.
  const [percentage, setPercentage] = useState<number | null>(0);
  // Kept as text, not as a number, so that a half-typed entry stays in the field as it is.
  const [typed, setTyped] = useState('');
  // For a payment of 40, the 15 % item gives 40 * 15 / 100 = 6, and the total line shows 46.
  const share = (percent: number) => roundMoney((paymentAmount * percent) / 100);
  // An empty field parses to NaN, which the fallback turns into 0. Null has to be told apart from
  // 0 here, since 0 is a percentage that can be chosen.
  const tip = percentage === null ? Number.parseFloat(typed) || 0 : share(percentage);
  // Used by the back button and by dismissing the dialog. A choice already made is dropped: with
  // 15 % of 40 selected, the caller still gets 0, not 6.
  const leave = () => confirmTip(0);
  return (
    <FadeModal visible onDismiss={leave}>
      <main className={styles.page}>
        <header className={styles.header}>
          <RoundIconButton icon="arrow-back" label="labels.button.back" onPress={leave} style={styles.back} />
          <TranslatedText value="labels.payment.leaveTip" as="h1" type="title" size="xl" accent="white" />
        </header>
        <div className={styles.content}>
          <div className={styles.percentages}>
            {PERCENTAGES.map((percent) => (
              <SelectableListItem
                key={percent}
                title={`${percent} %`}
                subtitle={moneyText(share(percent))}
                selected={percent === percentage}
                onSelect={() => setPercentage(percent)}
                testID={`tip-${percent}`}
              />
            ))}
          </div>
          <SelectableListItem
            title={translate('labels.payment.customTipAmount')}
            selected={percentage === null}
            onSelect={() => {
              // Clears what was typed before, so going to a percentage and back starts from an
              // empty field and a tip of 0. Selecting this item again while it is already chosen
              // empties the field too.
              setTyped('');
              setPercentage(null);
            }}
            testID="tip-other"
          />
          {percentage === null && (
            <NumberInput
              label="labels.payment.tip"
              value={typed}
              onTextChange={(_, text) => setTyped(text)}
              allowDecimal
              allowNegative={false}
              toFixedDecimal={2}
              right={<ThemedText accent="secondary">{currency}</ThemedText>}
              autoFocus
              testID="tipInput"
            />
          )}
          <div className={styles.sums}>
            <SumLine label="labels.transaction.paymentSum" sum={paymentAmount} />
            <SumLine label="labels.payment.tip" sum={tip} />
            <SumLine label="labels.total" sum={roundMoney(paymentAmount + tip)} isTotal />
          </div>
        </div>
        <footer className={styles.footer}>
          <Button
            maxWidth
            size="large"
            label="labels.payment.startPayment"
            onPress={() => confirmTip(tip)}
            testID="startWithTip"
          />
        </footer>
      </main>
    </FadeModal>
  );
}

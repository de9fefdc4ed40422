/*
 * Shows an amount field for each payment type that allows tips, plus an info field where the type
 * wants one. Every change goes straight into the dialog's answers under the payment type's id, so
 * the screen holds no state; the amounts stay text until they are booked.
 */
import { NumberInput } from '@/components/inputs/NumberInput';
import { TextInput } from '@/components/inputs/TextInput';
import { ThemedText } from '@/components/text/ThemedText';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { DECIMALS_TO_SHOW } from '@/core/constants/formats';
import { useSelector } from '@/core/store/hooks';
import { sumWithCurrencyString } from '@/core/utils/money';
import type { CloseStepProps } from '../closeSteps';
import { noTip, selectTipTypes } from '../tips';

const LONGEST_AMOUNT = 10;
const LONGEST_INFO = 50;

const useStyles = makeThemedStyles(({ sizing }) => ({
  types: { display: 'flex', flexDirection: 'column', gap: sizing.spacing[40] },
  type: { display: 'flex', flexDirection: 'column', gap: sizing.spacing[20] },
}));

/** What the guest leaves beside the bill, for each way to give it. */
export function TipStep({ dialog: { answers, answer } }: CloseStepProps) {
  const styles = useStyles();
  const types = useSelector(selectTipTypes);
  return (
    <div className={styles.types}>
      {types.map(({ paymentTypeId, description, additionalInfo }) => {
        // A type nobody has touched has no entry yet; the shared empty tip fills the fields
        // without writing one.
        const tip = answers.tips[paymentTypeId] ?? noTip;
        // Changes one field and keeps the rest. If type 3 holds amount "5", change({ info: "bar"
        // }) stores both "5" and "bar" for it, and the tips of other types stay as they were.
        const change = (fields: Partial<typeof tip>) =>
          answer({ tips: { ...answers.tips, [paymentTypeId]: { ...tip, ...fields } } });
        // The info field is marked under the same condition that makes areTipsComplete fail: an
        // amount above 0 without info. An empty amount counts as 0 and marks nothing.
        return (
          <section key={paymentTypeId} className={styles.type}>
            <ThemedText fontWeight={600}>{description}</ThemedText>
            <NumberInput
              label="labels.receipts.sum"
              value={tip.amount}
              maxLength={LONGEST_AMOUNT}
              allowNegative={false}
              toFixedDecimal={DECIMALS_TO_SHOW}
              onTextChange={(_name, amount) => change({ amount })}
              right={<ThemedText accent="secondary">{sumWithCurrencyString(' ').trim()}</ThemedText>}
              testID={`tipAmount-${paymentTypeId}`}
            />
            {additionalInfo && (
              <TextInput
                label="labels.info.title"
                value={tip.info}
                maxLength={LONGEST_INFO}
                error={Number(tip.amount) > 0 && !tip.info}
                onTextChange={(_name, info) => change({ info })}
              />
            )}
          </section>
        );
      })}
    </div>
  );
}

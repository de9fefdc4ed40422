import type { ReactNode } from 'react';
import { DECIMAL_KEYS, PinPad } from '@/components/controls/PinPad';
import type { NumberRules } from '@/components/inputs/acceptNumber';
import { acceptNumber } from '@/components/inputs/acceptNumber';
import { NumberInput } from '@/components/inputs/NumberInput';
import { ThemedText } from '@/components/text/ThemedText';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import type { PlainTranslationKey } from '@/translations/key';

const LONGEST = 10;

/** The text after a key of the pad; a key that makes no number of it changes nothing. */
function afterKey(text: string, key: number | string, rules: NumberRules): string {
  if (key === '') return '';
  if (key === 'backspace') return text.slice(0, -1);
  const next = acceptNumber(`${text}${key}`, rules);
  return next !== null && next.length < LONGEST ? next : text;
}

interface NumberPadStepProps extends Pick<NumberRules, 'allowNegative'> {
  label: PlainTranslationKey;
  value: string;
  onChange: (change: (text: string) => string) => void;
  onEnter: () => void;
  decimals: number;
  /** Stand at the two ends of the field, such as a currency or a unit. */
  before?: string;
  after?: string;
  children?: ReactNode;
}

const useStyles = makeThemedStyles(({ sizing }) => ({
  field: { display: 'flex', alignItems: 'center', gap: sizing.spacing[20] },
  input: { flex: 1 },
  pad: { marginTop: sizing.spacing[40] },
}));

/** A number, typed or pressed; no keyboard comes up over the keys. */
export function NumberPadStep({ label, value, onChange, decimals, before, after, ...step }: NumberPadStepProps) {
  const styles = useStyles();
  const rules = { toFixedDecimal: decimals, allowNegative: step.allowNegative };
  return (
    <>
      <div className={styles.field}>
        {before && <ThemedText size="lg">{before}</ThemedText>}
        <NumberInput
          label={label}
          value={value}
          onTextChange={(_property, text) => onChange(() => text)}
          {...rules}
          maxLength={LONGEST}
          keyboardType="none"
          autoFocus
          onSubmitEditing={step.onEnter}
          right={after && <ThemedText size="lg">{after}</ThemedText>}
          style={styles.input}
        />
      </div>
      {step.children}
      <PinPad
        buttons={DECIMAL_KEYS}
        onButtonPress={(key) => onChange((text) => afterKey(text, key, rules))}
        containerStyle={styles.pad}
      />
    </>
  );
}

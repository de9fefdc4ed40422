/*
 * Draws one setting: a switch, its label and, if there is one, a hint below the label. The
 * generated id links the switch to both texts, so the label belongs to it and the hint describes
 * it. The caller keeps the value and hears of a change through `handleChange`.
 */
import { useId } from 'react';
import type { PlainTranslationKey } from '@/translations/key';
import { ThemedSwitch } from '../controls/ThemedSwitch';
import { TranslatedText } from '../text/TranslatedText';
import { makeThemedStyles } from '../theme/makeThemedStyles';

interface SettingSwitchRowProps {
  isSelected: boolean;
  label: PlainTranslationKey;
  hint?: PlainTranslationKey;
  disabled?: boolean;
  handleChange: (isSelected: boolean) => void;
}

/**
 * With a hint the switch stands level with the top of the texts; a label alone is centred beside
 * it.
 */
const useStyles = makeThemedStyles((_, hasHint: boolean) => ({
  row: { display: 'flex', alignItems: hasHint ? 'flex-start' : 'center', gap: 16, minHeight: 40 },
  texts: { flex: 1, minWidth: 0 },
}));

/** One of the till's settings, with what it means. */
export function SettingSwitchRow({ isSelected, label, hint, disabled = false, handleChange }: SettingSwitchRowProps) {
  const id = useId();
  const styles = useStyles(Boolean(hint));
  // Without a hint `aria-describedby` is left out too, so it never points to an element that isn't
  // there.
  return (
    <div className={styles.row}>
      <ThemedSwitch
        id={id}
        value={isSelected}
        disabled={disabled}
        onValueChange={handleChange}
        aria-describedby={hint && `${id}-hint`}
      />
      <div className={styles.texts}>
        <TranslatedText as="label" htmlFor={id} value={label} size="sm" fontWeight={600} disabled={disabled} />
        {hint && <TranslatedText id={`${id}-hint`} value={hint} size="sm" accent="secondary" disabled={disabled} />}
      </div>
    </div>
  );
}

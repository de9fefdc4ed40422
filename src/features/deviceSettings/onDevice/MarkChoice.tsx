/*
 * Offers two linked choices, a look and a position, where the look decides which positions are on
 * offer. Both go through the same choose callback as a pair, so the caller gets a matching look
 * and position in a single edit. Nothing is kept here; the new pair shows once the caller passes
 * it back.
 */
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import type { TapStyle } from '@/features/terminals/sdk/transactionUi';
import type { PlainTranslationKey } from '@/translations/key';
import { Choice } from '../fields/Choice';

const useStyles = makeThemedStyles(({ sizing }) => ({
  choices: { display: 'flex', flexWrap: 'wrap', gap: sizing.spacing[30] },
}));

const LABELS = 'labels.hardware.transactionUi';

const TAP_STYLE_OPTIONS = [
  { value: 'Directional', label: `${LABELS}.tapStyleDirectional` },
  { value: 'Front', label: `${LABELS}.tapStyleFront` },
] as const;

interface MarkProps<P extends string> {
  labels: { style: PlainTranslationKey; position: PlainTranslationKey };
  /**
   * The order counts, as the first entry is the fallback. Each list needs at least one entry,
   * because the cast in restyle would hide an undefined.
   */
  positions: Readonly<Record<TapStyle, readonly P[]>>;
  style: TapStyle;
  position: P;
  disabled: boolean;
  choose: (style: TapStyle, position: P) => void;
}

/** The mark that shows the guest where to hold the card. A position that the new look doesn't know gives way to its first one. */
export function MarkChoice<P extends string>({ labels, positions, style, position, disabled, choose }: MarkProps<P>) {
  const styles = useStyles();
  // With ['A', 'B'] for Directional and ['B', 'C'] for Front, going to Front turns 'A' into 'B'
  // but leaves 'B' alone.
  const restyle = (next: TapStyle): void => {
    const allowed = positions[next];
    choose(next, allowed.includes(position) ? position : (allowed[0] as P));
  };
  const options = positions[style].map((value) => ({
    value,
    label: `${LABELS}.positions.${value}` as PlainTranslationKey,
  }));
  return (
    <div className={styles.choices}>
      <Choice label={labels.style} options={TAP_STYLE_OPTIONS} value={style} disabled={disabled} choose={restyle} />
      <Choice
        label={labels.position}
        options={options}
        value={position}
        disabled={disabled}
        choose={(next) => choose(style, next)}
      />
    </div>
  );
}

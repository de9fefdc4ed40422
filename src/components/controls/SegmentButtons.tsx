/*
 * Draws a row of buttons with translated labels, of which the selected one stands out. The parent
 * holds the selection: a press hands over the button's value, and the look follows when
 * `selectedButtonValue` comes back changed. A press on the selected button is reported as well.
 */
import type { PlainTranslationKey } from '@/translations/key';
import { Pressable } from '../press/Pressable';
import { PRESSED } from '../press/pressFeedback';
import { TranslatedText } from '../text/TranslatedText';
import { cx } from '../theme/cx';
import { makeThemedStyles } from '../theme/makeThemedStyles';

interface SegmentButtonsProps<V extends string | number> {
  /**
   * The values must differ from each other, as each is also the React key and the end of the test
   * id.
   */
  buttons: readonly { value: V; label: PlainTranslationKey }[];
  selectedButtonValue: V;
  onSelectButton: (value: V) => void;
  rootStyle?: string;
}

/**
 * Each button carries a border from the start, transparent until it is selected. Selecting only
 * colors it, so the text does not shift by the width of a border.
 */
const useStyles = makeThemedStyles(({ colors, sizing }) => ({
  row: { display: 'flex', border: `1px solid ${colors.border.light}`, borderRadius: 50 },
  button: {
    flex: 1,
    border: '1px solid transparent',
    borderRadius: 50,
    minWidth: 0,
    minHeight: 44,
    paddingInline: sizing.spacing[30],
    [PRESSED]: { background: colors.selection.pressedBackground },
  },
  selected: { borderColor: colors.border.enabledStroke, background: colors.backgroundColors.body },
}));

export function SegmentButtons<V extends string | number>({
  buttons,
  selectedButtonValue,
  onSelectButton,
  rootStyle,
}: SegmentButtonsProps<V>) {
  const styles = useStyles();
  return (
    <div className={cx(styles.row, rootStyle)}>
      {buttons.map(({ value, label }) => {
        // A value that no button has leaves the whole row unselected.
        const isSelected = value === selectedButtonValue;
        return (
          <Pressable
            key={value}
            aria-pressed={isSelected}
            style={cx(styles.button, isSelected && styles.selected)}
            onPress={() => onSelectButton(value)}
            testID={`segmentButton-${value}`}
          >
            <TranslatedText value={label} accent="secondary" fontWeight={600} textAlign="center" numberOfLines={1} />
          </Pressable>
        );
      })}
    </div>
  );
}

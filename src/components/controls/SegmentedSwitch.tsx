/*
 * Shows options in a pill and slides a highlight to the chosen one. The highlight is a span inside
 * the chosen option, so a change of `value` puts it straight into its new place. `useSlide` then
 * measures the options and plays the way from the old place to the new one on top of that. The
 * parent holds the value, and a press on the option that already has it reports nothing.
 */
import { useEffect, useRef } from 'react';
import { usePreviousValue } from '@/core/store/hooks';
import { Pressable } from '../press/Pressable';
import { ThemedText } from '../text/ThemedText';
import { cx } from '../theme/cx';
import { makeThemedStyles } from '../theme/makeThemedStyles';
import { useAppTheme } from '../theme/ThemeProvider';
import { slideKeyframes } from './slideKeyframes';

interface SegmentedSwitchProps<V extends string | number | boolean> {
  /**
   * Labels must differ from each other, since they are the React keys.
   */
  options: readonly { value: V; label: string; testID?: string }[];
  value: V;
  handleChange: (value: V) => void;
  style?: string;
  optionStyle?: string;
  activeOptionStyle?: string;
  textColor?: string;
  activeTextColor?: string;
}

/**
 * Milliseconds for the whole way, however many options lie between.
 */
const SLIDE_TIME = 300;

const useStyles = makeThemedStyles(({ colors, sizing, shadows }) => ({
  pill: {
    isolation: 'isolate',
    position: 'relative',
    display: 'inline-flex',
    border: `1px solid ${colors.border.light}`,
    borderRadius: 50,
    maxWidth: '100%',
    overflowX: 'auto',
    padding: sizing.spacing[10],
    background: colors.backgroundColors.body,
  },
  option: {
    position: 'relative',
    flex: '1 0 auto',
    borderRadius: 50,
    minWidth: 40,
    minHeight: 40,
    padding: `${sizing.spacing[20]}px ${sizing.spacing[30]}px`,
    outlineOffset: -3,
  },
  /** Behind the texts of all options, so that it can slide past them. */
  highlight: {
    zIndex: -1,
    position: 'absolute',
    inset: 0,
    border: `1px solid ${colors.border.enabledStroke}`,
    borderRadius: 50,
    background: colors.switch.enabled,
    boxShadow: shadows.shadow3,
  },
}));

/** Lets the highlight run from the option that was chosen before. */
function useSlide(index: number) {
  const highlight = useRef<HTMLSpanElement>(null);
  const previous = usePreviousValue(index);
  useEffect(() => {
    // Up from the span to its option, and from there to the pill, whose children are the options
    // in the order of their indexes. Another element around the span, or an extra child in the
    // pill, would make the measured places wrong.
    const options = highlight.current?.parentElement?.parentElement?.children;
    // The first render has no earlier option to come from, and without a change there is no way to
    // go.
    if (!options || previous === undefined || previous === index) return;
    // The pill is positioned, so all offsets count from the same edge.
    const places = [...(options as HTMLCollectionOf<HTMLElement>)].map(({ offsetLeft, offsetWidth }) => ({
      left: offsetLeft,
      width: offsetWidth,
    }));
    // The frames count from the new option. From one at 0, 50 wide, to one at 50, 70 wide, they
    // are: left -50 and width 50, left -50 and width 120, left 0 and width 70. Afterwards the
    // span's own `inset: 0` applies again.
    highlight.current?.animate(slideKeyframes(places, previous, index), {
      duration: SLIDE_TIME,
      easing: 'ease-in-out',
    });
  }, [index, previous]);
  return highlight;
}

/** A choice between a few short words. */
export function SegmentedSwitch<V extends string | number | boolean>({
  options,
  value,
  handleChange,
  style,
  optionStyle,
  activeOptionStyle,
  textColor,
  activeTextColor,
}: SegmentedSwitchProps<V>) {
  const styles = useStyles();
  const { colors } = useAppTheme();
  const color = textColor ?? colors.button.secondary.text;
  // An unknown value gives -1, which becomes 0, so the first option looks chosen. A press on it is
  // still reported, because the press compares values and not indexes.
  const chosen = Math.max(
    0,
    options.findIndex((option) => option.value === value),
  );
  const highlight = useSlide(chosen);
  return (
    <div className={cx(styles.pill, style)}>
      {options.map((option, index) => (
        <Pressable
          key={option.label}
          aria-pressed={index === chosen}
          style={cx(styles.option, optionStyle)}
          onPress={() => option.value !== value && handleChange(option.value)}
          testID={option.testID}
        >
          {index === chosen && <span ref={highlight} className={cx(styles.highlight, activeOptionStyle)} />}
          <ThemedText
            fontWeight={700}
            textAlign="center"
            numberOfLines={1}
            accent={(index === chosen && activeTextColor) || color}
          >
            {option.label}
          </ThemedText>
        </Pressable>
      ))}
    </div>
  );
}

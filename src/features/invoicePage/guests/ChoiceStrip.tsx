import { useEffect, useRef } from 'react';
import type { IconName } from '@/components/icons/glyphs';
import { Icon } from '@/components/icons/Icon';
import { FadedScroll } from '@/components/lists/FadedScroll';
import { Pressable } from '@/components/press/Pressable';
import { PRESSED } from '@/components/press/pressFeedback';
import { ThemedText } from '@/components/text/ThemedText';
import { cx } from '@/components/theme/cx';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { useAppTheme } from '@/components/theme/ThemeProvider';

export interface Choice {
  value: number;
  label: string;
  testID?: string;
}

interface ChoiceStripProps {
  choices: readonly Choice[];
  icon: IconName;
  /** What is chosen here, for screen readers. */
  label: string;
  selected: number;
  onChoose: (value: number) => void;
  style?: string;
  testID?: string;
}

const useStyles = makeThemedStyles(({ colors, sizing }) => ({
  strip: { display: 'flex', gap: sizing.spacing[20] },
  choice: {
    display: 'flex',
    flexShrink: 0,
    alignItems: 'center',
    gap: sizing.spacing[10],
    border: `1px solid ${colors.border.light}`,
    borderRadius: 22,
    minWidth: 44,
    minHeight: 44,
    paddingInline: sizing.spacing[40],
    background: colors.backgroundColors.lighter,
    color: colors.itemToggle.text,
    [PRESSED]: { background: colors.itemToggle.background },
  },
  selected: {
    borderColor: colors.itemToggle.activeBorder,
    background: colors.itemToggle.activeBackground,
    color: colors.itemToggle.activeText,
  },
}));

/** The chosen one stands in the middle, and a neighbour can always be seen. */
function useSelectedInSight(selected: number) {
  const strip = useRef<HTMLDivElement>(null);
  // biome-ignore lint/correctness/useExhaustiveDependencies: another choice stands elsewhere
  useEffect(() => {
    const frame = requestAnimationFrame(() => {
      const choice = strip.current?.querySelector('[aria-checked="true"]');
      choice?.scrollIntoView({ behavior: 'smooth', block: 'nearest', inline: 'center' });
    });
    return () => cancelAnimationFrame(frame);
  }, [selected]);
  return strip;
}

/** A row of choices of which one holds: who the next product is for, or which course it belongs to. */
export function ChoiceStrip({ choices, icon, label, selected, onChoose, style, testID }: ChoiceStripProps) {
  const styles = useStyles();
  const { sizing } = useAppTheme();
  const strip = useSelectedInSight(selected);
  return (
    <FadedScroll horizontal containerStyle={style}>
      <div ref={strip} role="radiogroup" aria-label={label} className={styles.strip} data-testid={testID}>
        {choices.map((choice) => {
          const isSelected = choice.value === selected;
          return (
            <Pressable
              key={choice.value}
              role="radio"
              aria-checked={isSelected}
              style={cx(styles.choice, isSelected && styles.selected)}
              onPress={isSelected ? undefined : () => onChoose(choice.value)}
              testID={choice.testID}
            >
              <Icon name={icon} size={sizing.iconSize.xs} />
              <ThemedText fontWeight={600} accent="inherit" numberOfLines={1}>
                {choice.label}
              </ThemedText>
            </Pressable>
          );
        })}
      </div>
    </FadedScroll>
  );
}

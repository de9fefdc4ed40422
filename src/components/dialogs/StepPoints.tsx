/*
 * Draws the steps of a form as a row of numbered points with titles, and scrolls it along as the
 * active step changes. The caller owns the step; nothing here can be pressed. Steps before the
 * active one become check marks on a phone, and keep their numbers elsewhere.
 */
import { useEffect, useRef } from 'react';
import type { PlainTranslationKey } from '@/translations/key';
import { useTranslate } from '@/translations/useTranslate';
import { Icon } from '../icons/Icon';
import { ThemedText } from '../text/ThemedText';
import { cx } from '../theme/cx';
import { DeviceType, useDeviceType } from '../theme/deviceType';
import { makeThemedStyles } from '../theme/makeThemedStyles';
import { useAppTheme } from '../theme/ThemeProvider';

/**
 * The flag decides what a title may be: left out or true, it must be a key of the dictionary; only
 * an explicit false lets any text through.
 */
export type StepTitles =
  | { translateStepTitle?: true; steps: readonly { key: string; title: PlainTranslationKey }[] }
  /** Titles that are ready to be shown. */
  | { translateStepTitle: false; steps: readonly { key: string; title: string }[] };

/**
 * A rough width in pixels, used for scrolling only; the steps themselves are as wide as their
 * titles.
 */
const STEP_WIDTH = 100;

/**
 * Nothing in the row shrinks but the lines, so too many steps overflow and scroll instead of being
 * squeezed.
 */
const useStyles = makeThemedStyles(({ colors, sizing, fontSize }) => ({
  row: { display: 'flex', flexShrink: 0, alignItems: 'center', gap: sizing.spacing[25], overflowX: 'auto' },
  step: { display: 'flex', flexShrink: 0, alignItems: 'center', gap: sizing.spacing[20] },
  point: {
    display: 'flex',
    flexShrink: 0,
    alignItems: 'center',
    justifyContent: 'center',
    width: 32,
    height: 32,
    borderRadius: '50%',
    background: colors.backgroundColors.secondaryOnLighter,
    color: colors.font.primary,
    fontSize: fontSize.sm,
    fontWeight: 600,
  },
  active: { background: colors.primary, color: colors.onPrimary },
  line: { flex: 1, minWidth: 10, height: 1, background: colors.border.medium },
}));

interface StepPointsProps {
  /** From 1. */
  activeStep: number;
  style?: string;
}

/** The numbered points above a form in steps, with the way between them. */
export function StepPoints({ steps, translateStepTitle = true, activeStep, style }: StepTitles & StepPointsProps) {
  const styles = useStyles();
  const translate = useTranslate();
  const { colors } = useAppTheme();
  const isMobile = useDeviceType() === DeviceType.Mobile;
  const row = useRef<HTMLOListElement>(null);
  // Runs on mount too, so a form that starts at a later step shows it. Step 1 scrolls to 0, step 3
  // to 100 * (3 - 1) = 200. A new step, or an unmount, cancels a frame that hasn't come yet.
  useEffect(() => {
    const frame = requestAnimationFrame(() => {
      row.current?.scrollTo({ left: STEP_WIDTH * (activeStep - 1), behavior: 'smooth' });
    });
    return () => cancelAnimationFrame(frame);
  }, [activeStep]);
  return (
    <ol ref={row} className={cx(styles.row, style)}>
      {steps.map(({ key, title }, index) => {
        // Counted from 1, as `activeStep` is. With step 2 active on a phone, the first shows a
        // check mark, the second a highlighted 2 and the third a plain 3.
        const number = index + 1;
        const isActive = number === activeStep;
        return (
          <li key={key} className={styles.step} aria-current={isActive ? 'step' : undefined}>
            {index > 0 && <span className={styles.line} />}
            {isMobile && number < activeStep ? (
              <Icon name="checkmark-circle-sharp" size={32} color={colors.primary} />
            ) : (
              <span className={cx(styles.point, isActive && styles.active)}>{number}</span>
            )}
            <ThemedText fontWeight={isActive ? 600 : 400}>
              {translateStepTitle ? translate(title as PlainTranslationKey) : title}
            </ThemedText>
          </li>
        );
      })}
    </ol>
  );
}

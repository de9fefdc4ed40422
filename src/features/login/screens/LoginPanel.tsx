/*
 * Supplies the frame and the empty state that the login lists share. Away from phones the panel
 * draws a border and a heading around its children; on a phone it hands them back bare. The empty
 * state stretches to fill whichever of the two holds it.
 */
import type { ReactNode } from 'react';
import { useId } from 'react';
import type { IconName } from '@/components/icons/glyphs';
import { Icon } from '@/components/icons/Icon';
import { TranslatedText } from '@/components/text/TranslatedText';
import { DeviceType, useDeviceType } from '@/components/theme/deviceType';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { useAppTheme } from '@/components/theme/ThemeProvider';
import type { PlainTranslationKey } from '@/translations/key';

/**
 * The zero minimums let the panel shrink below the size of its content, so a long list scrolls
 * inside instead of stretching the panel.
 */
const useStyles = makeThemedStyles(({ colors, sizing }) => ({
  panel: {
    display: 'flex',
    flex: 1,
    flexDirection: 'column',
    border: `1px solid ${colors.border.light}`,
    borderRadius: sizing.borderRadius.lg,
    minWidth: 0,
    minHeight: 0,
    overflow: 'hidden',
    background: colors.backgroundColors.lighter,
  },
  title: { padding: `${sizing.spacing[50]}px ${sizing.spacing[50]}px 0` },
  nobody: {
    display: 'flex',
    flex: 1,
    flexDirection: 'column',
    alignItems: 'center',
    justifyContent: 'center',
    gap: sizing.spacing[40],
    padding: sizing.spacing[50],
  },
}));

/** One of the two lists from which the waiters choose themselves. On a phone the tabs frame it and carry its title. */
export function LoginPanel({ title, children }: { title: PlainTranslationKey; children: ReactNode }) {
  const styles = useStyles();
  // Panels can stand side by side, so each needs an id of its own to be named by its own heading.
  const titleId = useId();
  if (useDeviceType() === DeviceType.Mobile) return children;
  return (
    <section aria-labelledby={titleId} className={styles.panel}>
      <TranslatedText value={title} id={titleId} as="h2" size="lg" fontWeight={600} style={styles.title} />
      {children}
    </section>
  );
}

/**
 * Centres an icon above a line of text. It relies on a flex parent to give it the height to centre
 * in.
 */
export function Nobody({ icon, text }: { icon: IconName; text: PlainTranslationKey }) {
  const styles = useStyles();
  const { colors } = useAppTheme();
  return (
    <div className={styles.nobody}>
      <Icon name={icon} size={56} color={colors.font.secondary} />
      <TranslatedText value={text} as="p" accent="secondary" textAlign="center" />
    </div>
  );
}

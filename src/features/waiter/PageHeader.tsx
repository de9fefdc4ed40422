/*
 * Draws the top bar in two rows: the logo with the person at work and a way to log out, then the
 * title, an optional subtitle and the screen's own actions. The title and actions come from the
 * screen through the props, while the name, the POS and the log-out come from a hook, so screens
 * needn't pass them.
 */
import { LoadingScreenLogo } from '@/components/art/logos';
import { HeaderTitle } from '@/components/navigation/HeaderTitle';
import type { PageHeaderRequest } from '@/components/navigation/pageHeader';
import { Pressable } from '@/components/press/Pressable';
import { PRESSED } from '@/components/press/pressFeedback';
import { touchTarget } from '@/components/press/touchTarget';
import { ThemedText } from '@/components/text/ThemedText';
import { TranslatedText } from '@/components/text/TranslatedText';
import { cx } from '@/components/theme/cx';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { useWhoWorksHere } from './useWhoWorksHere';

interface PageHeaderProps extends PageHeaderRequest {
  /**
   * A class name, joined to the bar's own one.
   */
  containerStyle?: string;
}

/**
 * The safe area is added to the top padding, so the bar's background reaches the screen's edge
 * while its content stays below a notch. The zero minimum widths let long texts shrink instead of
 * pushing their neighbours out of the row.
 */
const useStyles = makeThemedStyles(({ colors, sizing, safeArea }) => ({
  bar: {
    display: 'flex',
    flexShrink: 0,
    flexDirection: 'column',
    gap: sizing.spacing[40],
    borderRadius: `0 0 ${sizing.borderRadius.lg}px ${sizing.borderRadius.lg}px`,
    padding: sizing.spacing[50],
    paddingTop: sizing.spacing[50] + safeArea.top,
    background: colors.topbar.background,
    color: colors.font.white,
  },
  row: { display: 'flex', alignItems: 'center', gap: sizing.spacing[40] },
  who: {
    display: 'flex',
    flex: 1,
    alignItems: 'center',
    gap: sizing.spacing[40],
    borderRadius: 18,
    minWidth: 0,
    height: 36,
    paddingInline: sizing.spacing[50],
    background: colors.topbar.searchBackground,
  },
  name: { minWidth: 0, color: colors.topbar.secondaryText },
  pos: { flex: 1, flexShrink: 0, color: colors.topbar.secondaryText, whiteSpace: 'nowrap' },
  logOut: { ...touchTarget, flexShrink: 0, color: colors.font.white, [PRESSED]: { opacity: 0.7 } },
  titles: { flex: 1, minWidth: 0 },
}));

/**
 * When space is short the name gives way, cut to one line; the POS and the log-out keep their
 * width. Texts inherit their accent so that the colours of the bar's styles apply.
 */
function WhoWorksHere() {
  const styles = useStyles();
  const { name, pos, logOut } = useWhoWorksHere();
  return (
    <div className={styles.who}>
      <ThemedText size="sm" accent="inherit" numberOfLines={1} style={styles.name}>
        {name}
      </ThemedText>
      <TranslatedText value="labels.pos" i18nOptions={{ pos }} size="sm" accent="inherit" style={styles.pos} />
      <Pressable style={styles.logOut} onPress={logOut}>
        <TranslatedText value="labels.logOut" size="sm" fontWeight={600} accent="inherit" />
      </Pressable>
    </div>
  );
}

/** A phone's bar over the main screens: who works here, the way out, and what the screen is. */
export function PageHeader({ title, subtitle, actions, containerStyle }: PageHeaderProps) {
  const styles = useStyles();
  // A plain string as subtitle gets the small, muted look of the bar. Anything else is rendered as
  // it is, so a screen that passes an element styles it itself.
  return (
    <header className={cx(styles.bar, containerStyle)}>
      <div className={styles.row}>
        <LoadingScreenLogo width={28} height={28} />
        <WhoWorksHere />
      </div>
      <div className={styles.row}>
        <div className={styles.titles}>
          <HeaderTitle title={title} look={{ accent: 'white', size: 'xl', fontWeight: 600, type: 'title' }} />
          {typeof subtitle === 'string' ? (
            <ThemedText size="sm" accent="inherit" style={styles.name}>
              {subtitle}
            </ThemedText>
          ) : (
            subtitle
          )}
        </div>
        {actions}
      </div>
    </header>
  );
}

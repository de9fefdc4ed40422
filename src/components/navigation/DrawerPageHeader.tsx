/*
 * Lays out a page's title and subtitle with the actions after them, purely from the props it is
 * given. Without actions their box is left out, so no gap remains at the end.
 */
import { ThemedText } from '../text/ThemedText';
import { cx } from '../theme/cx';
import { makeThemedStyles } from '../theme/makeThemedStyles';
import { HeaderTitle } from './HeaderTitle';
import type { PageHeaderRequest } from './pageHeader';

interface DrawerPageHeaderProps extends PageHeaderRequest {
  containerStyle?: string;
  actionsStyle?: string;
}

/**
 * The titles keep at least 150px beside wide actions, and the actions may shrink below the width
 * of their content.
 */
const useStyles = makeThemedStyles(({ sizing }) => ({
  header: {
    display: 'flex',
    flexShrink: 0,
    alignItems: 'center',
    gap: sizing.spacing[40],
    minHeight: 84,
    paddingBlock: sizing.spacing[60],
  },
  titles: { flex: 1, minWidth: 150 },
  actions: { display: 'flex', alignItems: 'center', gap: sizing.spacing[40], minWidth: 0 },
}));

/** The header of a page beside a menu: its title takes the free width. */
export function DrawerPageHeader({ title, subtitle, actions, containerStyle, actionsStyle }: DrawerPageHeaderProps) {
  const styles = useStyles();
  // A string subtitle is shown as it stands, whereas a string title is handed on to be translated.
  // Any other subtitle is placed without a text style.
  return (
    <header className={cx(styles.header, containerStyle)}>
      <div className={styles.titles}>
        <HeaderTitle title={title} />
        {typeof subtitle === 'string' ? (
          <ThemedText size="sm" accent="secondary">
            {subtitle}
          </ThemedText>
        ) : (
          subtitle
        )}
      </div>
      {actions && <div className={cx(styles.actions, actionsStyle)}>{actions}</div>}
    </header>
  );
}

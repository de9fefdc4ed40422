import { makeThemedStyles } from '../theme/makeThemedStyles';
import { DrawerPageHeader } from './DrawerPageHeader';
import type { PageHeaderRequest } from './pageHeader';

const useStyles = makeThemedStyles({
  header: { justifyContent: 'space-between', minHeight: 0 },
  actions: { flexShrink: 1, minWidth: 0 },
});

/** The header of a main screen, whose actions give way to its title. */
export function TabbedPageHeader(request: PageHeaderRequest) {
  const styles = useStyles();
  return <DrawerPageHeader {...request} containerStyle={styles.header} actionsStyle={styles.actions} />;
}

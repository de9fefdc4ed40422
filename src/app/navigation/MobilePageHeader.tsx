import { useNavigate } from 'react-router';
import { RoundIconButton } from '@/components/buttons/RoundIconButton';
import { HeaderTitle } from '@/components/navigation/HeaderTitle';
import type { PageHeaderRequest } from '@/components/navigation/pageHeader';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { useAppTheme } from '@/components/theme/ThemeProvider';
import { actionsRoute } from './postLoginTabs';

const useStyles = makeThemedStyles(({ sizing }) => ({
  header: {
    display: 'flex',
    flexShrink: 0,
    alignItems: 'center',
    gap: sizing.spacing[30],
    minHeight: 64,
    padding: `${sizing.spacing[30]}px ${sizing.spacing[50]}px`,
  },
  /** A word is never broken: buttons with names give way. */
  title: { flex: 1, minWidth: 'min-content' },
}));

/** Over a page of the menu on a phone, with the way back to the menu. */
export function MobilePageHeader({ title, actions }: Pick<PageHeaderRequest, 'title' | 'actions'>) {
  const styles = useStyles();
  const { colors } = useAppTheme();
  const navigate = useNavigate();
  return (
    <header className={styles.header}>
      <RoundIconButton
        type="flat"
        icon="arrow-back"
        iconColor={colors.general.active}
        label="labels.button.back"
        onPress={() => navigate(actionsRoute.path)}
      />
      <div className={styles.title}>
        <HeaderTitle title={title} />
      </div>
      {actions}
    </header>
  );
}

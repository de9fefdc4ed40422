import { useNavigate } from 'react-router';
import { Icon } from '@/components/icons/Icon';
import { FadedScroll } from '@/components/lists/FadedScroll';
import { Pressable } from '@/components/press/Pressable';
import { PRESSED } from '@/components/press/pressFeedback';
import { TranslatedText } from '@/components/text/TranslatedText';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { ShiftButtons } from '@/features/reports/ShiftButtons';
import { DeveloperInfoModal } from '@/features/support/DeveloperInfoModal';
import { PageHeader } from '@/features/waiter/PageHeader';
import { useAvailableActionRoutes } from '../navigation/actionRoutes';

const useStyles = makeThemedStyles(({ colors, sizing }) => ({
  screen: { display: 'flex', flexDirection: 'column', height: '100%', background: colors.backgroundColors.body },
  scroller: { flex: 1 },
  list: { display: 'flex', flexDirection: 'column', gap: sizing.spacing[30], padding: sizing.spacing[50] },
  entry: {
    display: 'flex',
    alignItems: 'center',
    gap: sizing.spacing[40],
    border: `1px solid ${colors.selection.border}`,
    borderRadius: sizing.borderRadius.md,
    width: '100%',
    minHeight: 56,
    paddingInline: sizing.spacing[50],
    background: colors.selection.background,
    color: colors.general.active,
    [PRESSED]: { borderColor: colors.selection.pressedBorder, background: colors.selection.pressedBackground },
  },
  label: { flex: 1 },
  info: { padding: sizing.spacing[50] },
}));

/** The menu as a phone shows it: a page of its own. */
export function SettingsNavigationList() {
  const styles = useStyles();
  const navigate = useNavigate();
  const routes = useAvailableActionRoutes();
  return (
    <div className={styles.screen}>
      <PageHeader title="labels.settings.title" />
      <FadedScroll containerStyle={styles.scroller}>
        <ul className={styles.list}>
          {routes.map(({ path, icon, label }) => (
            <li key={path}>
              <Pressable style={styles.entry} onPress={() => navigate(`/actions/${path}`)} testID={path}>
                <Icon name={icon} />
                <TranslatedText value={label} fontWeight={600} style={styles.label} />
                <Icon name="chevron-right" />
              </Pressable>
            </li>
          ))}
        </ul>
        <div className={styles.info}>
          <ShiftButtons onlyEnds />
        </div>
      </FadedScroll>
      <div className={styles.info}>
        <DeveloperInfoModal isLogoNeeded={false} />
      </div>
    </div>
  );
}

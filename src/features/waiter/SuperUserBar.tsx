/*
 * Shows the name of the manager who has stepped in, with a button that ends it, and nothing while
 * the store holds no such user. The bar appears and goes with that store value, so it keeps no
 * state of its own.
 */
import { RoundIconButton } from '@/components/buttons/RoundIconButton';
import { Icon } from '@/components/icons/Icon';
import { BAR_HEIGHT } from '@/components/layers/Layer';
import { ThemedText } from '@/components/text/ThemedText';
import { DeviceType, useDeviceType } from '@/components/theme/deviceType';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { useDispatch, useSelector } from '@/core/store/hooks';
import { fullName } from '@/features/users/rules/names';
import { exitSuperUser } from './operations/superUser';
import { selectSuperUser } from './selectors';

/**
 * On a phone the bar takes its place in the page's flow. Elsewhere it floats, centred at the top,
 * below the height held in the CSS variable and the safe area. The fallback of 0px matters:
 * without it an unset variable would make the whole calculation invalid.
 */
const useStyles = makeThemedStyles(({ colors, sizing, palette, safeArea }, isMobile: boolean) => ({
  bar: {
    display: 'flex',
    alignItems: 'center',
    gap: sizing.spacing[30],
    padding: `${sizing.spacing[20]}px ${sizing.spacing[40]}px`,
    background: colors.backgroundColors.admin,
    color: palette.neutral900,
    ...(isMobile
      ? {}
      : {
          position: 'fixed',
          top: `calc(var(${BAR_HEIGHT}, 0px) + ${safeArea.top}px)`,
          left: '50%',
          zIndex: 1000,
          transform: 'translateX(-50%)',
          borderRadius: `0 0 ${sizing.borderRadius.md}px ${sizing.borderRadius.md}px`,
        }),
  },
  name: { flex: 1 },
}));

/** Says on a handheld that a manager has stepped in, and lets them out again. */
export function SuperUserBar() {
  const styles = useStyles(useDeviceType() === DeviceType.Mobile);
  const dispatch = useDispatch();
  const superUser = useSelector(selectSuperUser);
  if (!superUser) return null;
  return (
    <div className={styles.bar} data-testid="superuser-bar">
      <Icon name="MaterialIcons/admin-panel-settings" />
      <ThemedText accent="inherit" fontWeight={600} numberOfLines={1} style={styles.name}>
        {fullName(superUser)}
      </ThemedText>
      <RoundIconButton
        size="small"
        icon="exit-to-app"
        label="labels.logOut"
        onPress={() => dispatch(exitSuperUser())}
      />
    </div>
  );
}

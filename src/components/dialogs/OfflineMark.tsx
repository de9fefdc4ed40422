import { useSelector } from '@/core/store/hooks';
import { Icon } from '../icons/Icon';
import { useAppTheme } from '../theme/ThemeProvider';

/** The guest's display has no connection of its own, and no slice for it. */
export const useIsOnline = (): boolean => useSelector((state) => state.offline?.online === true);

/** In the header of a dialog whose work needs the back office. */
export function OfflineMark() {
  const { colors, sizing } = useAppTheme();
  return useIsOnline() ? null : <Icon name="wifi-off" size={sizing.iconSize.md} color={colors.font.error} />;
}

/*
 * Shows the latest logins as tiles, each with the time below the name, and reports the one that is
 * pressed. The order is that of the given history; nothing is sorted here. An empty history gives
 * way to the placeholder inside the same panel.
 */
import dayjs from 'dayjs';
import { FadedScroll } from '@/components/lists/FadedScroll';
import { ThemedText } from '@/components/text/ThemedText';
import { useOrientation } from '@/components/theme/deviceType';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import type { AuthState } from '@/features/auth/types';
import type { PosUser } from '@/features/users/types';
import { LoginPanel, Nobody } from './LoginPanel';
import { NameButton } from './NameButton';

interface RecentLoginsListProps {
  /** Newest first. */
  history: AuthState['waiterHistory'];
  /**
   * Passed to each tile unchanged, so it receives the user as stored in the history entry.
   */
  onPick: (user: PosUser) => void;
}

/**
 * Two columns give `repeat(2, minmax(0, 1fr))`: equal shares that a long name can't widen.
 */
const useStyles = makeThemedStyles(({ sizing }, columns: number) => ({
  list: { flex: 1 },
  tiles: {
    display: 'grid',
    gridTemplateColumns: `repeat(${columns}, minmax(0, 1fr))`,
    alignContent: 'start',
    gap: 8,
    padding: sizing.spacing[50],
  },
}));

/**
 * A login from today reads like 14:05; an older one has its date after the time. Today is judged
 * at the moment of drawing, so a tile drawn before midnight keeps the short form until it is drawn
 * again.
 */
function timeOfLogin(time: string): string {
  const moment = dayjs(time);
  return moment.format(moment.isSame(dayjs(), 'day') ? 'HH:mm' : 'HH:mm DD.MM.YYYY');
}

/** Those who worked here last are the ones who most likely come next. */
export function RecentLoginsList({ history, onPick }: RecentLoginsListProps) {
  const { isPortrait } = useOrientation();
  // An upright screen leaves too little width for two columns of names.
  const styles = useStyles(isPortrait ? 1 : 2);
  // The tiles are keyed by user id, so the history must hold each waiter no more than once.
  return (
    <LoginPanel title="labels.waiter.recentlyLoggedIn">
      {history.length === 0 ? (
        <Nobody icon="history" text="labels.waiter.noRecentLogins" />
      ) : (
        <FadedScroll fadeSize={16} containerStyle={styles.list} style={styles.tiles}>
          {history.map(({ waiter, time }) => (
            <NameButton key={waiter.vxUserId} user={waiter} onPick={onPick}>
              <ThemedText size="sm" accent="secondary">
                {timeOfLogin(time)}
              </ThemedText>
            </NameButton>
          ))}
        </FadedScroll>
      )}
    </LoginPanel>
  );
}

import { keyframes } from '@emotion/css';
import type { ReactNode } from 'react';
import { useLayoutEffect } from 'react';
import { BAR_HEIGHT } from '@/components/layers/Layer';
import { useAtRest } from '@/components/press/useAtRest';
import { cx } from '@/components/theme/cx';
import { DeviceType, useDeviceType } from '@/components/theme/deviceType';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { useAppTheme } from '@/components/theme/ThemeProvider';
import type { Theme } from '@/components/theme/theme';
import { MESSAGE_LINE_HEIGHT, MessageLine } from '@/components/toaster/MessageLine';
import { isWeb } from '@/core/platform/platform';
import { selectAreDataAway } from '@/core/store/heldData';
import { useSelector } from '@/core/store/hooks';
import type { RootState } from '@/core/store/state';
import { staysUntilClosed } from '@/core/toaster/toaster';
import { selectIsLoggedIn } from '@/features/auth/selectors';
import { fullName } from '@/features/users/rules/names';
import { SuperUserBar } from '@/features/waiter/SuperUserBar';
import { selectCurrentUser, selectSuperUser } from '@/features/waiter/selectors';
import { selectIsWebSaleAvailable, selectOrdersRequiringAttention } from '@/features/webOrders/selectors';
import { useTranslate } from '@/translations/useTranslate';
import type { BarPlace } from './useBarPlace';
import { useBarPlace, useSystemBar } from './useBarPlace';
import { STATUS_BAR_HEIGHT, VXStatusBar } from './VXStatusBar';

const FAKE_STATUS_BAR_HEIGHT = 10;
const PATIENCE = 2000;

/** How far down each of them reaches. */
const BAR_ENDS: Record<BarPlace, number> = {
  above: FAKE_STATUS_BAR_HEIGHT,
  over: FAKE_STATUS_BAR_HEIGHT,
  system: 0,
  own: STATUS_BAR_HEIGHT,
};

type TillState = 'usual' | 'offline' | 'manager';

/** Being offline weighs most: a manager can't change it. While all data are loaded anew, the network is there all the same. */
export function tillState(state: RootState): TillState {
  if (!selectIsLoggedIn(state)) return 'usual';
  if (!state.offline.online && !selectAreDataAway(state)) return 'offline';
  return selectSuperUser(state) || state.waiter.loggedInAsManager ? 'manager' : 'usual';
}

const colorOf = ({ colors }: Theme, state: TillState): string =>
  ({
    usual: colors.appBar.backgroundFill,
    offline: colors.backgroundColors.error,
    manager: colors.backgroundColors.admin,
  })[state];

interface Look {
  state: TillState;
  blinks: boolean;
  place: BarPlace;
  hasLine: boolean;
}

const useStyles = makeThemedStyles((theme, { state, blinks, place, hasLine }: Look) => {
  const color = colorOf(theme, state);
  const { warning } = theme.colors.backgroundColors;
  // A till that has only just started, or loses the line for a moment, isn't offline yet.
  const lose = keyframes({ from: { background: colorOf(theme, 'usual') } });
  const change = state === 'offline' ? `${lose} 500ms ${PATIENCE}ms backwards` : 'none';
  const blink = keyframes({ '0%, 37.5%, 100%': { background: color }, '50%, 87.5%': { background: warning } });
  return {
    page: {
      boxSizing: 'border-box',
      display: 'flex',
      flexDirection: 'column',
      height: '100%',
      paddingTop: place === 'above' || (place === 'over' && hasLine) ? FAKE_STATUS_BAR_HEIGHT : 0,
      // Icons have the colour of what is around them.
      color: theme.colors.font.primary,
    },
    screens: { position: 'relative', flex: 1, minHeight: 0 },
    strip: {
      position: 'fixed',
      zIndex: 2000,
      top: 0,
      left: 0,
      right: 0,
      height: place === 'above' || place === 'over' ? FAKE_STATUS_BAR_HEIGHT : 0,
      overflow: 'hidden',
      color: 'transparent',
      pointerEvents: 'none',
    },
    color: {
      background: color,
      transition: 'background 500ms',
      animation: blinks ? `${blink} 4s infinite` : change,
    },
  };
});

/** A strip above every screen, whose colour tells how the till stands; it blinks while orders from the web wait. */
function AppStatusBar({ state, newWebOrders, style }: { state: TillState; newWebOrders: number; style: string }) {
  const translate = useTranslate();
  const person = useSelector((now) => fullName(selectCurrentUser(now).currentUser));
  const told = { usual: '', offline: translate('labels.networkNotAvailable'), manager: person }[state];
  const orders = newWebOrders > 0 && `${translate('labels.webOrders.title')}: ${newWebOrders}`;
  return (
    <div role="status" className={style} data-testid="statusBar" data-state={state}>
      {[told, orders].filter(Boolean).join(', ')}
    </div>
  );
}

/** Dialogs and whole screens begin below what has to stay in reach. */
function useFreeBar(height: number): void {
  useLayoutEffect(() => {
    const { style } = document.documentElement;
    style.setProperty(BAR_HEIGHT, `${height}px`);
    return () => void style.removeProperty(BAR_HEIGHT);
  }, [height]);
}

export function TopBar({ children }: { children: ReactNode }) {
  const state = useSelector(tillState);
  const newWebOrders = useSelector((now) => (selectIsWebSaleAvailable(now) ? selectOrdersRequiringAttention(now) : 0));
  const blinks = newWebOrders > 0;
  const place = useBarPlace();
  const [hasLine, followMessages] = useAtRest(useSelector((now) => now.toaster.toasts.some(staysUntilClosed)));
  const styles = useStyles({ state, blinks, place, hasLine });
  const barEnd = BAR_ENDS[place];
  // The strip alone lies over them.
  useFreeBar(hasLine ? barEnd + MESSAGE_LINE_HEIGHT : place === 'own' ? barEnd : 0);
  useSystemBar(place, colorOf(useAppTheme(), state), blinks);
  const isMobile = useDeviceType() === DeviceType.Mobile;
  return (
    <div className={styles.page}>
      <AppStatusBar state={state} newWebOrders={newWebOrders} style={cx(styles.strip, styles.color)} />
      {place === 'own' && <VXStatusBar barStyle={styles.color} />}
      <MessageLine top={barEnd} isThere={hasLine} onAllRead={followMessages} />
      {(isMobile || !isWeb) && <SuperUserBar />}
      <div className={styles.screens}>{children}</div>
    </div>
  );
}

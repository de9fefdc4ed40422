import dayjs from 'dayjs';
import { useEffect, useState } from 'react';
import { NotificationItemIcon } from '@/components/art/logos';
import { Icon } from '@/components/icons/Icon';
import { ThemedText } from '@/components/text/ThemedText';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { useAppTheme } from '@/components/theme/ThemeProvider';
import { CommonInterval } from '@/components/time/commonInterval';
import { TIME_FORMAT } from '@/core/constants/formats';
import type { NetworkState } from '@/core/platform/deviceService';
import { deviceService } from '@/core/platform/deviceService';
import { watchBattery } from '@/core/platform/power';
import { useSelector } from '@/core/store/hooks';
import { batteryIcon, networkIcon } from './rules/signs';
import { StatusBarDrawer } from './StatusBarDrawer';
import { usePull } from './usePull';

export const STATUS_BAR_HEIGHT = 24;
const NEARLY_EMPTY = 0.15;
const ICON_SIZE = 18;

const useStyles = makeThemedStyles(({ sizing }) => ({
  bar: {
    position: 'relative',
    zIndex: 2000,
    display: 'flex',
    alignItems: 'center',
    justifyContent: 'space-between',
    height: STATUS_BAR_HEIGHT,
    paddingInline: sizing.spacing[30],
    color: '#fff',
    touchAction: 'none',
  },
  signs: { display: 'flex', alignItems: 'center', gap: sizing.spacing[10] },
}));

const timeNow = (): string => dayjs().format(TIME_FORMAT);

function useClock(): string {
  const [time, setTime] = useState(timeNow);
  useEffect(() => CommonInterval.subscribe(() => setTime(timeNow())), []);
  return time;
}

function useBattery() {
  const [battery, setBattery] = useState({ level: 0, isCharging: false });
  useEffect(
    () =>
      watchBattery((state, level = 0) => setBattery({ level, isCharging: state === 'charging' || state === 'full' })),
    [],
  );
  return battery;
}

function useNetwork(): NetworkState {
  const [network, setNetwork] = useState<NetworkState>({ type: 'none' });
  useEffect(() => deviceService().watchNetwork?.(setNetwork), []);
  return network;
}

function BatteryIcon({ level, isCharging }: { level: number; isCharging: boolean }) {
  const { colors } = useAppTheme();
  const color = level <= NEARLY_EMPTY ? colors.backgroundColors.error : '#fff';
  return <Icon name={batteryIcon(level, isCharging)} size={ICON_SIZE} color={color} />;
}

/** In place of the system's bar where that is hidden: clock, network, battery, and a drawer with what was pushed. */
export function VXStatusBar({ barStyle }: { barStyle: string }) {
  const styles = useStyles();
  const [isOpen, setOpen] = useState(false);
  const pull = usePull((direction) => setOpen(direction === 'down'));
  const hasMessages = useSelector((state) => state.pushNotifications.notifications.length > 0);
  const { level, isCharging } = useBattery();
  const connection = networkIcon(useNetwork());
  return (
    <>
      <div {...pull} className={`${styles.bar} ${barStyle}`} role="presentation" data-testid="ownStatusBar">
        <span className={styles.signs}>
          <ThemedText accent="inherit" size={14}>
            {useClock()}
          </ThemedText>
          {hasMessages && <NotificationItemIcon width={20} height={20} />}
        </span>
        <span className={styles.signs}>
          {connection && <Icon name={connection} size={ICON_SIZE} color="#fff" />}
          <ThemedText accent="inherit" size={14}>{`${Math.round(level * 100)}%`}</ThemedText>
          <BatteryIcon level={level} isCharging={isCharging} />
        </span>
      </div>
      <StatusBarDrawer isOpen={isOpen} statusBarHeight={STATUS_BAR_HEIGHT} handleClose={() => setOpen(false)} />
    </>
  );
}

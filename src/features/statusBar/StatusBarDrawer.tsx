import { keyframes } from '@emotion/css';
import { useEffect, useRef, useState } from 'react';
import { Button } from '@/components/buttons/Button';
import { RoundIconButton } from '@/components/buttons/RoundIconButton';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { useDispatch, useSelector } from '@/core/store/hooks';
import { selectIsRestoring } from '@/core/store/persistence';
import { clearAllNotifications, removeNotification } from '@/features/notifications/actions';
import type { PushNotification } from '@/features/notifications/types';
import { PushNotificationItem } from './PushNotificationItem';
import { usePull } from './usePull';

const SHOWN_FOR = 3000;
const appear = keyframes({ from: { opacity: 0 } });
const drop = keyframes({ from: { translate: '0 -100%' } });

const useStyles = makeThemedStyles(({ sizing }, barHeight: number) => ({
  layer: {
    position: 'fixed',
    zIndex: 1999,
    inset: 0,
    display: 'flex',
    flexDirection: 'column',
    gap: sizing.spacing[30],
    padding: `${barHeight + sizing.spacing[30]}px ${sizing.spacing[30]}px 50px`,
    background: 'rgb(0 0 0 / 60%)',
    touchAction: 'none',
    animation: `${appear} 250ms`,
  },
  list: { display: 'flex', flexDirection: 'column', gap: sizing.spacing[20], overflowY: 'auto', touchAction: 'pan-y' },
  clear: { alignSelf: 'end', color: '#fff', textDecoration: 'underline' },
  close: { alignSelf: 'center' },
  popup: {
    position: 'fixed',
    zIndex: 1998,
    top: barHeight,
    left: 0,
    right: 0,
    padding: sizing.spacing[20],
    animation: `${drop} 250ms`,
  },
}));

/** The newest message, for a moment. It stays so long whatever becomes of it in the list. */
function usePopup(notifications: readonly PushNotification[], isOpen: boolean) {
  const [popup, setPopup] = useState<PushNotification | null>(null);
  const isRestoring = useSelector(selectIsRestoring);
  /** Those that a restart brings back aren't news. */
  const count = useRef(Number.POSITIVE_INFINITY);
  const newest = notifications.at(-1);
  useEffect(() => {
    if (isRestoring) return;
    const hasGrown = notifications.length > count.current;
    count.current = notifications.length;
    if (hasGrown && !isOpen && newest) setPopup(newest);
  }, [notifications.length, isOpen, newest, isRestoring]);
  useEffect(() => {
    if (!popup) return;
    const timer = setTimeout(() => setPopup(null), SHOWN_FOR);
    return () => clearTimeout(timer);
  }, [popup]);
  return { popup, closePopup: () => setPopup(null) };
}

interface StatusBarDrawerProps {
  isOpen: boolean;
  statusBarHeight: number;
  handleClose: () => void;
}

/** The messages that came, on devices whose own list of them is hidden. */
export function StatusBarDrawer({ isOpen, statusBarHeight, handleClose }: StatusBarDrawerProps) {
  const styles = useStyles(statusBarHeight);
  const dispatch = useDispatch();
  const notifications = useSelector((state) => state.pushNotifications.notifications);
  const { popup, closePopup } = usePopup(notifications, isOpen);
  const pull = usePull(handleClose);
  const remove = (id: number): void => {
    if (notifications.length === 1) handleClose();
    dispatch(removeNotification(id));
  };
  if (!isOpen) {
    if (!popup) return null;
    const removePopup = (id: number): void => {
      closePopup();
      dispatch(removeNotification(id));
    };
    return (
      <div className={styles.popup} role="alert">
        <PushNotificationItem notification={popup} removeNotification={removePopup} />
      </div>
    );
  }
  return (
    <div {...pull} className={styles.layer} role="presentation" data-testid="statusBarDrawer">
      <div className={styles.list}>
        {notifications.map((notification, place) => (
          <PushNotificationItem
            // biome-ignore lint/suspicious/noArrayIndexKey: two messages of one second share their id
            key={`${notification.id}-${place}`}
            notification={notification}
            removeNotification={remove}
            closeDrawer={handleClose}
          />
        ))}
      </div>
      {notifications.length > 0 && (
        <Button
          type="text"
          label="labels.button.clearAll"
          style={styles.clear}
          onPress={() => {
            dispatch(clearAllNotifications());
            handleClose();
          }}
        />
      )}
      <RoundIconButton
        size="large"
        icon="close"
        label="labels.button.close"
        style={styles.close}
        onPress={handleClose}
      />
    </div>
  );
}

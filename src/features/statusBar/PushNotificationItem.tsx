/*
 * Shows one push notification as a card that can be pressed or swiped. Both ways end in
 * removeNotification with its id, so the list itself belongs to the caller. A press also
 * dispatches openNotification with the category from the metadata, and closes the drawer if the
 * caller gave a way to do so.
 */
import { NotificationItemIcon } from '@/components/art/logos';
import { useSwipe } from '@/components/hooks/useSwipe';
import { Pressable } from '@/components/press/Pressable';
import { ThemedText } from '@/components/text/ThemedText';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { useDispatch } from '@/core/store/hooks';
import { openNotification } from '@/features/notifications/operations/openNotification';
import type { PushNotification } from '@/features/notifications/types';

const APP_NAME = 'Vornex POS';

/**
 * The touchAction 'pan-y' leaves vertical drags to the browser for scrolling, while sideways ones
 * stay with the handlers of the swipe.
 */
const useStyles = makeThemedStyles(({ colors, sizing }) => ({
  card: {
    display: 'flex',
    flexDirection: 'column',
    alignItems: 'stretch',
    gap: sizing.spacing[10],
    borderRadius: 4,
    width: '100%',
    padding: sizing.spacing[40],
    background: colors.backgroundColors.lighter,
    touchAction: 'pan-y',
    transition: 'translate 200ms',
  },
  app: { display: 'flex', alignItems: 'center', gap: sizing.spacing[20] },
}));

interface PushNotificationItemProps {
  notification: PushNotification;
  removeNotification: (id: number) => void;
  closeDrawer?: () => void;
}

/** One message: a press leads to what it is about, a swipe takes it away. */
export function PushNotificationItem({ notification, removeNotification, closeDrawer }: PushNotificationItemProps) {
  const { id, title, message, metadata } = notification;
  const styles = useStyles();
  const dispatch = useDispatch();
  const swipe = useSwipe(() => removeNotification(id));
  const open = (): void => {
    // Without metadata there is no category to open, so a press does nothing and the message stays
    // until it is swiped away.
    if (!metadata) return;
    dispatch(openNotification(metadata.category));
    removeNotification(id);
    closeDrawer?.();
  };
  // The swipe handlers sit on a wrapper, apart from the press handling of the card inside.
  return (
    <div {...swipe} role="presentation">
      <Pressable style={styles.card} onPress={open} testID="pushNotification">
        <span className={styles.app}>
          <NotificationItemIcon width={24} height={24} />
          <ThemedText size={14}>{APP_NAME}</ThemedText>
        </span>
        <ThemedText fontWeight={600}>{title}</ThemedText>
        <ThemedText size={15}>{message}</ThemedText>
      </Pressable>
    </div>
  );
}

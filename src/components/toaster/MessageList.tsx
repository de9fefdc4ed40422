/*
 * Draws the messages handed to it as full toasts in a layer, which opens and closes as its parent
 * says. Closing a single message goes through the store: its id is dispatched, and the parent then
 * passes a shorter list. Dismissing the layer only tells the parent and clears no message.
 */
import { useEffect, useRef } from 'react';
import { useDispatch } from '@/core/store/hooks';
import { clearToaster } from '@/core/toaster/toaster';
import type { Toaster } from '@/core/toaster/types';
import { addAlphaToColor } from '@/core/utils/colors';
import { useTranslate } from '@/translations/useTranslate';
import { Layer, LayerRank } from '../layers/Layer';
import { DeviceType, useDeviceType } from '../theme/deviceType';
import { makeThemedStyles } from '../theme/makeThemedStyles';
import { ToastMessage } from './ToastMessage';

interface MessageListProps {
  /**
   * Oldest first; the order on screen is the order given.
   */
  messages: readonly Toaster[];
  open: boolean;
  /**
   * Asks the parent to set `open` to false; until it does, the layer stays as it is.
   */
  onClose: () => void;
}

const useStyles = makeThemedStyles(({ colors, sizing }) => ({
  list: {
    display: 'flex',
    flexDirection: 'column',
    alignItems: 'center',
    gap: sizing.spacing[20],
    overflowY: 'auto',
    overscrollBehavior: 'contain',
    padding: sizing.spacing[40],
    background: addAlphaToColor(colors.modal.backdrop, 0.5),
  },
  // However short they are, the buttons that close them stand in one column.
  message: { flexShrink: 0, width: '100%' },
}));

function Messages({ messages }: Pick<MessageListProps, 'messages'>) {
  const styles = useStyles();
  const dispatch = useDispatch();
  const isMobile = useDeviceType() === DeviceType.Mobile;
  const end = useRef<HTMLDivElement>(null);
  // With no dependencies this runs once, on mounting, and brings the newest message into view. It
  // must not run for later messages, or the list would jump while somebody is reading or closing
  // one. The empty element after the last message is what it scrolls to.
  useEffect(() => {
    end.current?.scrollIntoView();
  }, []);
  return (
    <>
      {messages.map((toast) => (
        <ToastMessage
          key={toast.id}
          toast={toast}
          isMobile={isMobile}
          removeToast={({ id }) => dispatch(clearToaster(id))}
          style={styles.message}
        />
      ))}
      <div ref={end} />
    </>
  );
}

/** Each message whole. A new one comes at the end, so that none moves away from under the finger that closes it. */
export function MessageList({ messages, open, onClose }: MessageListProps) {
  const styles = useStyles();
  const translate = useTranslate();
  return (
    <LayerRank value={2}>
      <Layer open={open} onDismiss={onClose} label={translate('labels.messages.title')} className={styles.list}>
        <Messages messages={messages} />
      </Layer>
    </LayerRank>
  );
}

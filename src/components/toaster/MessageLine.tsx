import { useLayoutEffect, useState } from 'react';
import { createPortal } from 'react-dom';
import { useSelector } from '@/core/store/hooks';
import { staysUntilClosed } from '@/core/toaster/toaster';
import type { Toaster, ToasterType } from '@/core/toaster/types';
import { Icon } from '../icons/Icon';
import { ABOVE_LAYERS } from '../layers/layerStack';
import { isSecondHalf } from '../press/doublePress';
import { Pressable } from '../press/Pressable';
import { PRESSED } from '../press/pressFeedback';
import { shieldPage } from '../press/shield';
import { ThemedText } from '../text/ThemedText';
import { makeThemedStyles } from '../theme/makeThemedStyles';
import { MessageList } from './MessageList';
import { toastLook } from './ToastMessage';

export const MESSAGE_LINE_HEIGHT = 40;

interface MessageLineProps {
  top: number;
  /** For whoever chooses when the page moves. Left out, the line comes and goes with its messages. */
  isThere?: boolean;
  /** Somebody has closed the last message, and awaits that the line goes, too. */
  onAllRead?: () => void;
}

const useStyles = makeThemedStyles((theme, type: ToasterType) => {
  const { background, border, text } = toastLook(theme, type);
  const { spacing } = theme.sizing;
  return {
    room: { flexShrink: 0, height: MESSAGE_LINE_HEIGHT },
    line: {
      position: 'fixed',
      zIndex: 1900,
      left: 0,
      right: 0,
      display: 'flex',
      height: MESSAGE_LINE_HEIGHT,
      // The bar above has the same red while the till is offline.
      borderTop: `2px solid ${theme.colors.backgroundColors.body}`,
      borderBottom: `1px solid ${border}`,
      background,
      color: text,
    },
    newest: {
      display: 'flex',
      alignItems: 'center',
      flex: 1,
      minWidth: 0,
      gap: spacing[25],
      paddingInline: spacing[40],
      [PRESSED]: { background: border },
      // Beyond the window's edges nobody would see it.
      '&:focus-visible': { outlineOffset: -3 },
    },
    text: { flex: 1 },
  };
});

interface LineProps extends Pick<MessageLineProps, 'top' | 'onAllRead'> {
  messages: readonly Toaster[];
  newest: Toaster;
}

function Line({ messages, newest, top, onAllRead }: LineProps) {
  const styles = useStyles(newest.type);
  const [isListOpen, setOpen] = useState(false);
  const isOpen = isListOpen && messages.length > 0;
  const isAllRead = isListOpen && messages.length === 0;
  useLayoutEffect(() => {
    if (isAllRead) onAllRead?.();
  }, [isAllRead, onAllRead]);
  // It moves the page down when it comes, and up again when it goes.
  useLayoutEffect(() => {
    shieldPage();
    return shieldPage;
  }, []);
  const line = (
    <div {...ABOVE_LAYERS} className={styles.line} style={{ top }} role="alert">
      <Pressable
        aria-expanded={isOpen}
        style={styles.newest}
        // Whoever is typing goes on where they were.
        onMouseDown={(event) => event.preventDefault()}
        // The second half of a double press would close it again.
        onPress={(event) => !isSecondHalf(event) && setOpen(!isOpen)}
        testID="messageLine"
      >
        <ThemedText accent="inherit" fontWeight={600} numberOfLines={1} style={styles.text}>
          {newest.message}
        </ThemedText>
        {messages.length > 1 && (
          <ThemedText accent="inherit" fontWeight={600}>
            {`+${messages.length - 1}`}
          </ThemedText>
        )}
        <Icon name={isOpen ? 'chevron-up' : 'chevron-down'} />
      </Pressable>
    </div>
  );
  return (
    <>
      <div className={styles.room} />
      {createPortal(line, document.body)}
      <MessageList messages={messages} open={isOpen} onClose={() => setOpen(false)} />
    </>
  );
}

/**
 * What stays until somebody closes it covers nothing: it stands in one line above the page, and a press opens all of it.
 * The line is drawn at `top`, and takes its height from what is below.
 */
export function MessageLine({ top, isThere, onAllRead }: MessageLineProps) {
  const messages = useSelector((state) => state.toaster.toasts).filter(staysUntilClosed);
  const newest = messages.at(-1);
  // A line that has yet to go says what it said.
  const [last, setLast] = useState(newest);
  if (newest && newest !== last) setLast(newest);
  const isShown = isThere ?? newest !== undefined;
  return isShown && last ? <Line messages={messages} newest={last} top={top} onAllRead={onAllRead} /> : null;
}

import type { ReactNode } from 'react';
import { useState } from 'react';
import { useSwipe } from '@/components/hooks/useSwipe';
import { Icon } from '@/components/icons/Icon';
import { Pressable } from '@/components/press/Pressable';
import { PRESSED } from '@/components/press/pressFeedback';
import { cx } from '@/components/theme/cx';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { useAppTheme } from '@/components/theme/ThemeProvider';
import { useTranslate } from '@/translations/useTranslate';

const BUTTON_WIDTH = 80;

const useStyles = makeThemedStyles(({ colors, sizing }) => ({
  frame: { position: 'relative', overflow: 'clip' },
  button: {
    position: 'absolute',
    // Where the screen is zoomed its edges would shine through beside the line.
    inset: '1px 1px 1px auto',
    display: 'flex',
    alignItems: 'center',
    justifyContent: 'center',
    width: BUTTON_WIDTH + sizing.borderRadius.md,
    paddingInlineStart: sizing.borderRadius.md,
    // A line that is pushed further than it stays leaves no gap.
    '&::before': {
      content: '""',
      position: 'absolute',
      insetBlock: 0,
      right: 'calc(100% - 1px)',
      width: '100vw',
      background: 'inherit',
    },
    background: colors.backgroundColors.error,
    color: colors.font.white,
    [PRESSED]: { opacity: 0.8 },
  },
  line: {
    position: 'relative',
    touchAction: 'pan-y',
    transition: 'transform 200ms ease-out, translate 200ms ease-out',
  },
  aside: {
    transform: `translateX(-${BUTTON_WIDTH}px)`,
    borderRadius: `0 ${sizing.borderRadius.md}px ${sizing.borderRadius.md}px 0`,
    overflow: 'clip',
  },
}));

/** A finger pushes the line aside and finds the button that deletes it, which is there from the first touch on. */
export function SwipeToDelete({ onDelete, children }: { onDelete: () => void; children: ReactNode }) {
  const styles = useStyles();
  const translate = useTranslate();
  const { sizing } = useAppTheme();
  const [isAside, setAside] = useState(false);
  const [wasTouched, setTouched] = useState(false);
  const swipe = useSwipe((direction) => setAside(direction === -1), isAside ? BUTTON_WIDTH : 0);
  return (
    <div className={styles.frame} onPointerDownCapture={() => setTouched(true)}>
      {wasTouched && (
        <Pressable
          style={styles.button}
          aria-label={translate('labels.button.delete')}
          aria-hidden={!isAside}
          tabIndex={isAside ? 0 : -1}
          onPress={onDelete}
          testID="rowDeleteBtn"
        >
          <Icon name="delete" size={sizing.iconSize.md} />
        </Pressable>
      )}
      <div
        {...swipe}
        className={cx(styles.line, isAside && styles.aside)}
        onClickCapture={(event) => {
          swipe.onClickCapture(event);
          if (!isAside) return;
          event.stopPropagation();
          setAside(false);
        }}
      >
        {children}
      </div>
    </div>
  );
}

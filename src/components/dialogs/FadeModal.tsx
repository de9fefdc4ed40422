/*
 * Fades a whole screen in over the page and out again. It opens once the caller wants it and,
 * inside a sheet, once that sheet has been presented. It never hides itself: a dismissal only
 * calls `onDismiss`, and the caller then sets `visible` to false.
 */
import { keyframes } from '@emotion/css';
import type { ReactNode } from 'react';
import { useContext, useEffect, useState } from 'react';
import { addAlphaToColor } from '@/core/utils/colors';
import { Layer } from '../layers/Layer';
import { ParentSheetContext } from '../sheets/parentSheetGate';
import { SheetBodyContext } from '../sheets/sheetOverlay';
import { makeThemedStyles } from '../theme/makeThemedStyles';

interface FadeModalProps {
  visible: boolean;
  /** Escape, the back key, or a press beside the content where that leaves any room. */
  onDismiss: () => void;
  children: ReactNode;
}

/**
 * In milliseconds. The styles and the layer's `closingTime` share it, so that the layer's closing
 * lasts as long as the fade.
 */
const FADE_TIME = 120;
/**
 * Without a `to`, it ends at the element's own opacity.
 */
const appear = keyframes({ from: { opacity: 0 } });

const useStyles = makeThemedStyles(({ colors }) => ({
  window: {
    display: 'flex',
    flexDirection: 'column',
    background: addAlphaToColor(colors.modal.backdrop, 0.5),
    animation: `${appear} ${FADE_TIME}ms`,
    transition: `opacity ${FADE_TIME}ms`,
    '&[data-closed]': { opacity: 0 },
    '@media (prefers-reduced-motion: reduce)': { animation: 'none', transition: 'none' },
  },
}));

/** Inside a sheet, not before the sheet itself stands. */
function useParentPresented(): boolean {
  const parent = useContext(ParentSheetContext);
  // With no sheet around it there is nothing to wait for, and the first render may open at once.
  const [isPresented, setPresented] = useState(!parent);
  useEffect(() => {
    // A promise can't be called off, so this flag keeps a late answer from setting state after an
    // unmount or for a former parent.
    let isMounted = true;
    parent?.whenPresented().then(() => isMounted && setPresented(true));
    return () => {
      isMounted = false;
    };
  }, [parent]);
  return isPresented;
}

/** A whole screen that comes up over the page. */
export function FadeModal({ visible, onDismiss, children }: FadeModalProps) {
  const styles = useStyles();
  const isPossible = useParentPresented();
  return (
    <Layer open={visible && isPossible} onDismiss={() => onDismiss()} closingTime={FADE_TIME} className={styles.window}>
      <SheetBodyContext value={null}>{children}</SheetBodyContext>
    </Layer>
  );
}

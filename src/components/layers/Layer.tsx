import type { ReactNode } from 'react';
import { createContext, memo, useContext, useEffect, useId, useLayoutEffect, useMemo, useRef, useState } from 'react';
import { createPortal } from 'react-dom';
import { useKeyboardHeight } from '@/core/platform/keyboard';
import { useLatest } from '../hooks/useLatest';
import { KeyboardAvoidedContext } from '../keyboard/KeyboardAvoidingWrapper';
import { shieldPage } from '../press/shield';
import { cx } from '../theme/cx';
import { makeThemedStyles } from '../theme/makeThemedStyles';
import { giveFocusBack, LAYER_MARK, takeFocus } from './focusReturn';
import type { Dismissal } from './layerStack';
import { openLayer } from './layerStack';

interface LayerProps {
  open: boolean;
  onDismiss: (how: Dismissal) => void;
  /** How long it can still be seen after it was closed; it takes no part in anything from the closing on. */
  closingTime?: number;
  /** Keeps the content while the layer is closed. */
  keepMounted?: boolean;
  /** A name makes it a dialog. Without one, what lies inside says what it is. */
  label?: string;
  labelledBy?: string;
  testID?: string;
  className?: string;
  children: ReactNode;
}

/** Whoever draws a bar that stays free above all layers sets its height here, on the document. */
export const BAR_HEIGHT = '--bar-height';

const useStyles = makeThemedStyles(({ colors }) => ({
  // Icons have the colour of what is around them.
  root: {
    position: 'fixed',
    inset: `var(${BAR_HEIGHT}, 0) 0 0`,
    color: colors.font.primary,
    '&:focus-visible': { outline: 'none' },
  },
  closed: { visibility: 'hidden', pointerEvents: 'none' },
  content: { display: 'contents' },
}));

/** For the styles of how a layer goes: `&[data-closed]`. */
const CLOSED = { 'data-closed': '' };

const LayerPath = createContext<readonly string[]>([]);

/** Around dialogs that nobody may lose sight of: they stay over all of a lower rank, whichever opens last. */
export const LayerRank = createContext(0);

/** Around dialogs that the till opens by itself: a finger on its way to the page would answer what nobody has read yet. */
export const UnaskedLayers = createContext(false);

/** A closing layer keeps its last look: its caller has often cleared already what it showed. */
const Held = memo(
  ({ children }: { isHeld: boolean; children: ReactNode }) => children,
  (_, { isHeld }) => isHeld,
);

function useStaysAfter(open: boolean, time: number): boolean {
  const [isShown, setShown] = useState(open);
  if (open && !isShown) setShown(true);
  useEffect(() => {
    if (open || !isShown) return;
    const timer = setTimeout(() => setShown(false), time);
    return () => clearTimeout(timer);
  }, [open, isShown, time]);
  return isShown;
}

/** Puts the element among the open layers while `open`, and moves the focus there and back. */
function useOpenLayer(open: boolean, path: readonly string[], onDismiss: LayerProps['onDismiss']) {
  const rank = useContext(LayerRank);
  const isUnasked = useContext(UnaskedLayers);
  const rootRef = useRef<HTMLDivElement>(null);
  const dismiss = useLatest(onDismiss);
  // Read while drawing: a field of the layer that focuses itself does so before any effect runs.
  const focused = useMemo(() => (open ? document.activeElement : null), [open]);
  useLayoutEffect(() => {
    const root = rootRef.current;
    if (!open || !root) return;
    const close = openLayer({ root, path, rank, dismiss: (how) => dismiss.current(how) });
    takeFocus(root, focused);
    if (isUnasked) shieldPage();
    return () => {
      close();
      // Later: the press that closes this layer may open another one, which then has the focus already.
      queueMicrotask(() => giveFocusBack(root));
    };
  }, [open, path, rank, isUnasked, focused, dismiss]);
  return rootRef;
}

const nameDialog = (label: string | undefined, labelledBy: string | undefined) =>
  (label || labelledBy) && { role: 'dialog', 'aria-modal': true, 'aria-label': label, 'aria-labelledby': labelledBy };

function LayerRoot({ open, isShown, onDismiss, className, children, ...named }: LayerProps & { isShown: boolean }) {
  const styles = useStyles();
  const above = useContext(LayerPath);
  const id = useId();
  const path = useMemo(() => [...above, id], [above, id]);
  const rootRef = useOpenLayer(open, path, onDismiss);
  return (
    <div
      {...LAYER_MARK}
      {...(open ? nameDialog(named.label, named.labelledBy) : CLOSED)}
      ref={rootRef}
      data-testid={named.testID}
      tabIndex={-1}
      className={cx(styles.root, !isShown && styles.closed, className)}
      style={{ bottom: useKeyboardHeight() }}
    >
      <div className={styles.content} inert={!open} aria-hidden={!open}>
        <LayerPath value={path}>
          <KeyboardAvoidedContext value>
            <Held isHeld={!open && isShown}>{children}</Held>
          </KeyboardAvoidedContext>
        </LayerPath>
      </div>
    </div>
  );
}

/**
 * The one way to lie over the page. The top layer holds the focus and hears Escape; all below it rests until it closes.
 * Layers stand in the order in which they open, the toasts above them all.
 */
export function Layer(props: LayerProps) {
  const isShown = useStaysAfter(props.open, props.closingTime ?? 0);
  if (!isShown && !props.keepMounted) return null;
  return createPortal(<LayerRoot {...props} isShown={isShown} />, document.body);
}

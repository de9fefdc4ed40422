/*
 * Draws the store's passing toasts in two stacks, at the top and at the bottom, either over the
 * whole page or inside a sheet or dialog. Each toast asks for its own removal, which is dispatched
 * by id; the changed list then tells the toast's owner that it has ended. Hosts inside sheets and
 * dialogs register while mounted, and the root draws no toasts while their count is above zero.
 * The root alone calls `onClose`, even while it rests, so it has to stay mounted.
 */
import { useEffect, useRef, useSyncExternalStore } from 'react';
import { createPortal } from 'react-dom';
import { useDispatch, useSelector } from '@/core/store/hooks';
import { clearToaster, staysUntilClosed } from '@/core/toaster/toaster';
import type { Toaster } from '@/core/toaster/types';
import { KeyboardAvoidingWrapper } from '../keyboard/KeyboardAvoidingWrapper';
import { BAR_HEIGHT } from '../layers/Layer';
import { ABOVE_LAYERS } from '../layers/layerStack';
import { getPresentedSheetCount, registerPresentedSheet, subscribeToPresentedSheets } from '../sheets/presentedSheets';
import { cx } from '../theme/cx';
import { DeviceType, useDeviceType } from '../theme/deviceType';
import { makeThemedStyles } from '../theme/makeThemedStyles';
import { ToastMessage } from './ToastMessage';
import { useMessagePlace } from './useMessagePlace';

interface ToasterHostProps {
  /** The page's own, above everything. It rests while a sheet or a large dialog shows the toasts itself. */
  isRoot?: boolean;
  /** Shows all toasts at the lower edge, wherever they ask to be. */
  pinToBottom?: boolean;
  /**
   * Pixels between the lower stack and the host's lower edge; the root uses 16 instead.
   */
  bottomInset?: number;
}

const useStyles = makeThemedStyles(({ sizing }) => ({
  host: { position: 'absolute', inset: 0, zIndex: 999_999, pointerEvents: 'none' },
  rootHost: { position: 'fixed', top: `var(${BAR_HEIGHT}, 0)` },
  stack: {
    position: 'absolute',
    insetInline: 0,
    display: 'flex',
    flexDirection: 'column',
    alignItems: 'center',
    gap: sizing.spacing[20],
    paddingInline: sizing.spacing[40],
  },
}));

/** A toast's owner hears of its end from one host alone, whoever took it away. */
function useToastEnds(toasts: readonly Toaster[], isRoot: boolean): void {
  const before = useRef(toasts);
  useEffect(() => {
    // Compared by identity and not by id: a record replaced by a new object counts as ended.
    const gone = before.current.filter((toast) => !toasts.includes(toast));
    // Every host keeps this up to date, though only the root acts on it, so that an ended toast is
    // reported once.
    before.current = toasts;
    if (isRoot) for (const toast of gone) toast.onClose?.();
  }, [toasts, isRoot]);
}

/** Shows the store's toasts, each until its time is over. Those without one stand in the `MessageLine`. */
export function ToasterHost({ isRoot = false, pinToBottom = false, bottomInset = 0 }: ToasterHostProps) {
  const styles = useStyles();
  const dispatch = useDispatch();
  const isMobile = useDeviceType() === DeviceType.Mobile;
  const all = useSelector((state) => state.toaster.toasts);
  const toasts = all.filter((toast) => !staysUntilClosed(toast));
  const otherHosts = useSyncExternalStore(subscribeToPresentedSheets, getPresentedSheetCount);
  // Takes the unfiltered list, so that messages closed in the `MessageLine` are reported, too.
  useToastEnds(all, isRoot);
  // What registering returns is handed to React as the clean-up, so the count falls again when
  // this host unmounts.
  useEffect(() => (isRoot ? undefined : registerPresentedSheet()), [isRoot]);

  // A toast that names no place goes to the top, unless the host pins all of them to the bottom.
  const draw = (place: 'top' | 'bottom') =>
    toasts
      .filter((toast) => (pinToBottom ? 'bottom' : (toast.placement ?? 'top')) === place)
      .map((toast) => (
        <ToastMessage
          key={toast.id}
          toast={toast}
          from={place}
          isMobile={isMobile}
          removeToast={({ id }) => dispatch(clearToaster(id))}
        />
      ));
  // A resting root unmounts its toasts. Their timers live in `ToastMessage`, so a toast that it
  // takes up again starts its time anew.
  const rests = isRoot && otherHosts > 0;
  const area = useRef<HTMLDivElement>(null);
  // The place is wanted only while toasts are drawn and not all pinned to the bottom.
  const { top, left, width } = useMessagePlace(area, isMobile, !pinToBottom && !rests && toasts.length > 0);
  // Without a `left` the stack keeps the full width from its class. With one, these inline values
  // override the class, and the padding goes so that the toasts fill the given width.
  const beside = left === undefined ? {} : { left, width, paddingInline: 0 };
  // Both live regions stay in the page while empty, since screen readers announce what is added to
  // a region that is already there.
  const host = (
    <div ref={area} {...(isRoot && ABOVE_LAYERS)} className={cx(styles.host, isRoot && styles.rootHost)}>
      <KeyboardAvoidingWrapper>
        <div className={styles.stack} style={{ top: top + (isRoot ? 10 : 0), ...beside }} aria-live="polite">
          {!rests && draw('top')}
        </div>
        <div className={styles.stack} style={{ bottom: isRoot ? 16 : bottomInset }} aria-live="polite">
          {!rests && draw('bottom')}
        </div>
      </KeyboardAvoidingWrapper>
    </div>
  );
  // In the body, the root's host is not clipped or stacked by the page's containers; any other
  // host stays within the sheet or dialog that holds it.
  return isRoot ? createPortal(host, document.body) : host;
}

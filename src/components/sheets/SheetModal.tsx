/*
 * Draws a dialog that slides up from the lower edge, with a header to drag it by, a scrolling body
 * and a footer. `SheetModal` decides whether the layer is open and who may close it; `Sheet`
 * inside it works out the heights and shares the props out among the three parts. Two contexts
 * serve what opens inside: the gate tells when the sheet stands, and the body's element tells
 * where there is room.
 */
import { keyframes } from '@emotion/css';
import type { ReactNode } from 'react';
import { useId, useRef } from 'react';
import { addAlphaToColor } from '@/core/utils/colors';
import { DialogHeader } from '../dialogs/DialogHeader';
import type { DialogProps } from '../dialogs/dialogProps';
import { isDismissedBy, ONE_ROW } from '../dialogs/dialogProps';
import { useResetState } from '../dialogs/useResetState';
import { Layer } from '../layers/Layer';
import { FadedScroll } from '../lists/FadedScroll';
import { PressRetentionContext } from '../press/Pressable';
import { cx } from '../theme/cx';
import { makeThemedStyles } from '../theme/makeThemedStyles';
import { ToasterHost } from '../toaster/ToasterHost';
import type { SheetSizes } from './detents';
import { getDetents } from './detents';
import { ParentSheetContext } from './parentSheetGate';
import { SheetFooter } from './SheetFooter';
import { SheetBodyContext } from './sheetOverlay';
import { useSheetDrag } from './useSheetDrag';
import { SLIDE_TIME, useSheetPresence } from './useSheetPresence';
import { SHEET_CORNER_RADIUS, useSheetStyles } from './useSheetStyles';

export interface SheetModalProps extends DialogProps {
  mobileModalProps?: SheetSizes & {
    enablePanDownToClose?: boolean;
    footerStyle?: string;
    /** Of the scrolling content. */
    style?: string;
  };
  contentContainerStyle?: string;
}

/** The sheet moves under the finger that presses one of its buttons. */
const FOOTER_RETENTION = 10_000;

/**
 * Neither animation names an end, so each runs to the element's normal look.
 */
const appear = keyframes({ from: { opacity: 0 } });
const rise = keyframes({ from: { transform: 'translateY(100%)' } });

/**
 * Opening is an animation, closing a transition that starts once `data-closed` is set on the
 * backdrop. Both take `SLIDE_TIME`, which the layer gets as its closing time too; change them
 * together, or the sheet goes before it has slid out. `touchAction: 'none'` keeps the browser from
 * taking a drag on the header for scrolling. `minHeight: 0` lets the body shrink and scroll
 * instead of pushing the footer out.
 */
const useStyles = makeThemedStyles(({ colors }) => ({
  backdrop: {
    display: 'flex',
    flexDirection: 'column',
    justifyContent: 'flex-end',
    background: addAlphaToColor(colors.modal.backdrop, 0.5),
    animation: `${appear} ${SLIDE_TIME}ms`,
    transition: `opacity ${SLIDE_TIME}ms`,
    '&[data-closed]': { opacity: 0 },
    '@media (prefers-reduced-motion: reduce)': { animation: 'none', transition: 'none' },
  },
  sheet: {
    display: 'flex',
    flexDirection: 'column',
    minHeight: '15%',
    maxHeight: '100%',
    overflow: 'hidden',
    borderRadius: `${SHEET_CORNER_RADIUS}px ${SHEET_CORNER_RADIUS}px 0 0`,
    background: colors.backgroundColors.lighter,
    animation: `${rise} ${SLIDE_TIME}ms ease-out`,
    transition: `transform ${SLIDE_TIME}ms ease-in`,
    '[data-closed] &': { transform: 'translateY(100%)' },
    '@media (prefers-reduced-motion: reduce)': { animation: 'none', transition: 'none' },
  },
  handle: { touchAction: 'none' },
  body: { position: 'relative', display: 'flex', flexDirection: 'column', flex: '1 1 auto', minHeight: 0 },
  content: { flex: '1 1 auto' },
  scroller: { overflowX: 'auto' },
}));

/** What scrolls between header and footer; menus that open in it stay over it, and so do the toasts. */
function SheetBody({ style, children }: { style: string; children: ReactNode }) {
  const styles = useStyles();
  // This element lies around the scrolling part, not in it, so its place in the window stays the
  // same while the content scrolls.
  const body = useRef<HTMLDivElement>(null);
  return (
    <div ref={body} className={styles.body}>
      <FadedScroll scrollThreshold={ONE_ROW} containerStyle={styles.content} style={cx(styles.scroller, style)}>
        <SheetBodyContext value={body}>{children}</SheetBodyContext>
      </FadedScroll>
      <ToasterHost pinToBottom />
    </div>
  );
}

function Sheet({ titleId, sheetId, ...sheet }: SheetModalProps & { titleId: string; sheetId: string }) {
  // What is left in `dialog` goes to the header and the footer alike.
  const { mobileModalProps = {}, dismissable, contentContainerStyle, children, ...dialog } = sheet;
  const styles = useStyles();
  const rows = useSheetStyles();
  const box = useRef<HTMLDivElement>(null);
  // Dragging the sheet away counts as a press outside: a dialog that can't be dismissed by a press
  // can't be dragged shut either. A missing `enablePanDownToClose` counts as allowed.
  const canDrag = isDismissedBy('press', dismissable) && mobileModalProps.enablePanDownToClose !== false;
  // Snap points "50%" and "100%" give [0.5, 1], and a detent of 0.5 then sets the height to "50%".
  // Without snap points the list is empty and the content decides, from 15% to 100% of the window;
  // with `enableDynamicSizing` false it is [1].
  const { detent, handle } = useSheetDrag(box, getDetents(mobileModalProps), canDrag ? dialog.onClose : undefined);
  return (
    <div ref={box} id={sheetId} className={styles.sheet} style={detent ? { height: `${detent * 100}%` } : undefined}>
      <div {...handle} className={styles.handle}>
        <DialogHeader {...dialog} closeSize="small" titleId={titleId} style={rows.header} />
      </div>
      <SheetBody style={cx(rows.content, mobileModalProps.style, contentContainerStyle)}>{children}</SheetBody>
      <PressRetentionContext value={FOOTER_RETENTION}>
        <SheetFooter {...dialog} footerStyle={mobileModalProps.footerStyle} />
      </PressRetentionContext>
    </div>
  );
}

/** A phone's dialog: it comes up from the lower edge. Screens open it through `ConfirmModal`. */
export function SheetModal({ visible, resetState, testID, ...sheet }: SheetModalProps) {
  // Both are read here and still stay in `sheet`, because dragging needs them as well.
  const { dismissable, onClose } = sheet;
  const styles = useStyles();
  const titleId = useId();
  const sheetId = useId();
  // The layer follows `isPresented` and not `visible`, so the hook has the last word on when the
  // sheet comes up.
  const { isPresented, gate } = useSheetPresence(visible);
  useResetState(visible, resetState);
  // A sheet with a title is named by it; one without is named by its own content, since the
  // title's id would lead nowhere. A dismissal that isn't allowed is dropped without a word to the
  // caller.
  return (
    <ParentSheetContext value={gate}>
      <Layer
        open={isPresented}
        onDismiss={(how) => isDismissedBy(how, dismissable) && onClose?.()}
        closingTime={SLIDE_TIME}
        labelledBy={sheet.title || sheet.titleComponent ? titleId : sheetId}
        className={styles.backdrop}
        testID={testID}
      >
        <Sheet {...sheet} visible titleId={titleId} sheetId={sheetId} />
      </Layer>
    </ParentSheetContext>
  );
}

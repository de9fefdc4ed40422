import { keyframes } from '@emotion/css';
import { useId } from 'react';
import { addAlphaToColor } from '@/core/utils/colors';
import { Layer } from '../layers/Layer';
import { FadedScroll } from '../lists/FadedScroll';
import { cx } from '../theme/cx';
import { DeviceType, useDeviceType } from '../theme/deviceType';
import { makeThemedStyles } from '../theme/makeThemedStyles';
import { DialogButtons } from './DialogButtons';
import { DialogHeader } from './DialogHeader';
import type { DialogProps } from './dialogProps';
import { hasFooter, isDismissedBy, ONE_ROW } from './dialogProps';
import { useResetState } from './useResetState';

const WIDTHS = { small: 480, medium: 620, large: 980 };
const FADE_TIME = 120;

export interface CenteredModalProps extends DialogProps {
  size?: keyof typeof WIDTHS;
  /** As wide as its content, whatever the size says. */
  fitWidth?: boolean;
  /** Without it the content takes care of its own scrolling. */
  scrollContent?: boolean;
}

const appear = keyframes({ from: { opacity: 0 } });

const useStyles = makeThemedStyles(({ colors, sizing }, isMobile: boolean) => {
  const { paddingTop, paddingHorizontal, paddingBottom, footerPaddingTop } = sizing.modal;
  return {
    backdrop: {
      display: 'flex',
      alignItems: 'center',
      justifyContent: 'center',
      padding: sizing.spacing[25],
      background: addAlphaToColor(colors.modal.backdrop, 0.5),
      animation: `${appear} ${FADE_TIME}ms`,
      transition: `opacity ${FADE_TIME}ms`,
      '&[data-closed]': { opacity: 0 },
      '@media (prefers-reduced-motion: reduce)': { animation: 'none', transition: 'none' },
    },
    box: {
      display: 'flex',
      flexDirection: 'column',
      maxWidth: '100%',
      maxHeight: '100%',
      padding: `${paddingTop}px ${paddingHorizontal}px ${paddingBottom}px`,
      borderRadius: sizing.borderRadius.lg,
      background: colors.backgroundColors.lighter,
    },
    header: { flexShrink: 0, paddingBottom: paddingTop },
    body: { flex: '0 1 auto', margin: -6 },
    /** Room for the focus ring of what touches the edge. */
    content: { padding: 6, overflowX: 'auto' },
    footer: {
      display: 'flex',
      flexShrink: 0,
      flexWrap: 'wrap',
      alignItems: 'center',
      justifyContent: 'flex-end',
      gap: sizing.spacing[isMobile ? 25 : 60],
      paddingTop: footerPaddingTop,
      // The thumb finds a button that fills the row, and no label is cut there.
      '& > *': isMobile ? { flex: '1 1 auto' } : {},
    },
    answers: {
      display: 'flex',
      flexWrap: 'wrap',
      justifyContent: 'flex-end',
      gap: 'inherit',
      '& > *': isMobile ? { flex: '1 1 auto' } : {},
    },
    // Two long labels, such as "Отмена" and "Подтвердить", stand beside each other with the help of the box's padding.
    // A button that fills the row keeps to the edges of what stands above it.
    footerOfTwo: { marginInlineStart: isMobile ? 0 : -sizing.spacing[50] },
  };
});

/** The dialog in the middle of the page. Screens open it through `ConfirmModal`. */
export function CenteredModal({
  visible,
  dismissable,
  resetState,
  size = 'medium',
  fitWidth = false,
  scrollContent = true,
  testID,
  children,
  ...dialog
}: CenteredModalProps) {
  const styles = useStyles(useDeviceType() === DeviceType.Mobile);
  const titleId = useId();
  const boxId = useId();
  const mayNeedRoom = dialog.onPrimaryPress && !dialog.primaryButtonProps?.maxWidth;
  useResetState(visible, resetState);
  return (
    <Layer
      open={visible}
      onDismiss={(how) => isDismissedBy(how, dismissable) && dialog.onClose?.()}
      closingTime={FADE_TIME}
      labelledBy={dialog.title || dialog.titleComponent ? titleId : boxId}
      className={styles.backdrop}
      testID={testID}
    >
      <div id={boxId} className={styles.box} style={fitWidth ? undefined : { width: WIDTHS[size] }}>
        <DialogHeader {...dialog} closeSize="medium" titleId={titleId} style={styles.header} />
        {scrollContent ? (
          <FadedScroll scrollThreshold={ONE_ROW} containerStyle={styles.body} style={styles.content}>
            {children}
          </FadedScroll>
        ) : (
          children
        )}
        {hasFooter(dialog) && (
          <footer className={cx(styles.footer, mayNeedRoom && styles.footerOfTwo)}>
            <DialogButtons {...dialog} answersStyle={styles.answers} />
          </footer>
        )}
      </div>
    </Layer>
  );
}

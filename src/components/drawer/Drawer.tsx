import type { ReactNode } from 'react';
import { useId } from 'react';
import { i18n } from '@/translations/translate';
import { useTranslate } from '@/translations/useTranslate';
import { RoundIconButton } from '../buttons/RoundIconButton';
import { Layer } from '../layers/Layer';
import type { TitleProps } from '../text/label';
import { ThemedText } from '../text/ThemedText';
import { cx } from '../theme/cx';
import { DeviceType, useDeviceType } from '../theme/deviceType';
import { makeThemedStyles } from '../theme/makeThemedStyles';

export type DrawerProps = TitleProps & {
  open: boolean;
  /** A press on the backdrop, the close button or Escape; the drawer never closes itself. */
  onClose: () => void;
  children?: ReactNode;
  /** Takes the place of the title and the close button; the title still names the drawer to screen readers. */
  customHeader?: ReactNode;
  footer?: ReactNode;
  /** In pixels, or a part of the window; nine tenths of a phone's, about a third of any other when not given. */
  customWidth?: number | `${number}%`;
  contentStyles?: string;
  drawerRootStyles?: string;
};

const DRAWER_ANIMATION_DURATION = 300;
const MOVE = `${DRAWER_ANIMATION_DURATION}ms cubic-bezier(0.25, 0.1, 0.25, 1)`;

const useStyles = makeThemedStyles(({ colors, sizing, safeArea }) => {
  const { spacing, borderRadius } = sizing;
  return {
    /** Closing, it lets every press through to the page at once. */
    backdrop: {
      overflow: 'hidden',
      background: 'rgba(0, 0, 0, 0.5)',
      transition: `background ${MOVE}`,
      '&[data-closed]': { background: 'transparent', pointerEvents: 'none' },
      '@media (prefers-reduced-motion: reduce)': { transition: 'none' },
    },
    panel: {
      position: 'absolute',
      top: 0,
      right: 0,
      bottom: 0,
      display: 'flex',
      flexDirection: 'column',
      maxWidth: '100%',
      paddingBottom: safeArea.bottom || spacing[50],
      borderRadius: `${borderRadius.lg}px 0 0 ${borderRadius.lg}px`,
      background: colors.backgroundColors.body,
      boxShadow: '-4px 0 16px rgba(0, 0, 0, 0.15)',
      transition: `transform ${MOVE}`,
      '[data-closed] &': { transform: 'translateX(100%)', boxShadow: 'none' },
      '@media (prefers-reduced-motion: reduce)': { transition: 'none' },
    },
    header: {
      display: 'flex',
      flexShrink: 0,
      alignItems: 'center',
      gap: spacing[40],
      padding: spacing[50],
    },
    title: { flex: 1 },
    content: {
      flex: 1,
      minHeight: 0,
      overflowY: 'auto',
      overscrollBehavior: 'contain',
      // Above and below there is room for the outline of a field that has the focus.
      padding: `2px ${spacing[50]}px`,
    },
    footer: {
      display: 'flex',
      flexShrink: 0,
      padding: `${spacing[50]}px ${spacing[50]}px 0`,
      '& > *': { flex: 1, minWidth: 0 },
    },
  };
});

function Header({ title, onClose }: { title: string; onClose: () => void }) {
  const styles = useStyles();
  return (
    <header className={styles.header}>
      <ThemedText as="h2" type="title" size="2xl" fontWeight={600} style={styles.title}>
        {title}
      </ThemedText>
      <RoundIconButton icon="close" label="labels.button.close" onPress={onClose} testID="close-drawer-button" />
    </header>
  );
}

/** A panel that slides in from the right: a client's card, a list's filters. Closed, it keeps what it holds. */
export function Drawer({ open, onClose, children, customHeader, footer, customWidth, ...drawer }: DrawerProps) {
  const styles = useStyles();
  const headerId = useId();
  useTranslate();
  const { title: given = '', translateTitle = true } = drawer;
  const title = given && translateTitle ? i18n.t(given) : given;
  const isMobile = useDeviceType() === DeviceType.Mobile;
  return (
    <Layer
      open={open}
      onDismiss={() => onClose()}
      closingTime={DRAWER_ANIMATION_DURATION}
      keepMounted
      {...(title ? { label: title } : { labelledBy: headerId })}
      className={styles.backdrop}
    >
      <div
        className={cx(styles.panel, drawer.drawerRootStyles)}
        style={{ width: customWidth ?? (isMobile ? '90%' : '35%') }}
      >
        <div id={headerId}>{customHeader ?? <Header title={title} onClose={onClose} />}</div>
        <div className={cx(styles.content, drawer.contentStyles)}>{children}</div>
        {footer && <footer className={styles.footer}>{footer}</footer>}
      </div>
    </Layer>
  );
}

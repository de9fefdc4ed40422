/*
 * Draws the answer buttons at the foot of a sheet, or nothing when the dialog has none.
 */
import { memo } from 'react';
import { DialogButtons } from '../dialogs/DialogButtons';
import type { DialogFooterProps } from '../dialogs/dialogProps';
import { hasFooter } from '../dialogs/dialogProps';
import { useIsOnline } from '../dialogs/OfflineMark';
import { cx } from '../theme/cx';
import { useSheetStyles } from './useSheetStyles';

interface SheetFooterProps extends DialogFooterProps {
  /** Confirming takes the back office. */
  requireNetworkConnection?: boolean;
  footerStyle?: string;
}

export const SheetFooter = memo(function SheetFooter({
  requireNetworkConnection = false,
  footerStyle,
  ...buttons
}: SheetFooterProps) {
  const styles = useSheetStyles();
  // The hook stands first on purpose: behind `requireNetworkConnection &&` it would be skipped in
  // some renderings, which React doesn't allow. The early return below comes after the hooks for
  // the same reason.
  const isOutOfReach = !useIsOnline() && requireNetworkConnection;
  if (!hasFooter(buttons)) return null;
  // The caller's button props come last and win: a `disabled` in `primaryButtonProps` replaces the
  // one worked out here, offline as well.
  return (
    <footer className={cx(styles.footer, footerStyle)}>
      <DialogButtons
        {...buttons}
        secondaryButtonProps={{ maxWidth: true, style: styles.answer, ...buttons.secondaryButtonProps }}
        primaryButtonProps={{
          maxWidth: true,
          style: styles.answer,
          disabled: buttons.primaryDisabled || isOutOfReach,
          ...buttons.primaryButtonProps,
        }}
      />
    </footer>
  );
});

/*
 * Shows one redeemed code of a bill, with the name of its discount, the code itself and a button
 * that gives it back. A press goes through the run guard, dispatches the removal and waits for it,
 * and a failure ends in a log entry and a toast. The row changes nothing in `use`, which it only
 * draws as its parent hands it over.
 */
import { RoundIconButton } from '@/components/buttons/RoundIconButton';
import { useRunGuard } from '@/components/hooks/useRunGuard';
import { ThemedText } from '@/components/text/ThemedText';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { addPosErrorLog } from '@/core/log/appLogger';
import { useDispatch, useSelector } from '@/core/store/hooks';
import { showToaster } from '@/core/toaster/toaster';
import { removeDiscountCodeFromInvoice } from '@/features/billing/operations/discountCodes';
import type { DiscountCodeUsage } from '@/features/invoice/types';
import { DiscountName } from './DiscountName';

interface AppliedDiscountCodeRowProps {
  invoiceNo: number;
  use: DiscountCodeUsage;
}

const useStyles = makeThemedStyles(({ colors, sizing }) => ({
  row: {
    display: 'flex',
    alignItems: 'center',
    gap: sizing.spacing[30],
    border: `1px solid ${colors.selection.selectedBorder}`,
    borderRadius: sizing.borderRadius.sm,
    padding: `${sizing.spacing[20]}px ${sizing.spacing[40]}px`,
    background: colors.selection.selectedBackground,
    color: colors.selection.selectedText,
  },
  texts: { flex: 1, minWidth: 0 },
}));

/** A code that was redeemed for the bill; the guest can have it back. */
export function AppliedDiscountCodeRow({ invoiceNo, use }: AppliedDiscountCodeRowProps) {
  const styles = useStyles();
  const dispatch = useDispatch();
  // Giving a code back needs the connection, so the button is off while offline as well as while a
  // removal is running.
  const isOnline = useSelector((state) => state.offline.online);
  const { run, isRunning } = useRunGuard();
  const remove = () =>
    run(async () => {
      try {
        // Awaited so that a rejection lands in the catch below, and so that the guarded run lasts
        // as long as the removal does.
        await dispatch(removeDiscountCodeFromInvoice(invoiceNo, use));
      } catch (error) {
        // Not awaited, so the toast doesn't wait for the log. The row id tells this use apart from
        // others in the log.
        void addPosErrorLog(`Discount code use ${use.rowId} was not given back: ${error}`);
        showToaster('labels.discounts.errors.removeDiscountCodeFailed', { type: 'error' });
      }
    });
  return (
    <div className={styles.row}>
      <div className={styles.texts}>
        <DiscountName
          discountId={use.discountId}
          unknown="labels.discounts.unknownDiscount"
          fontWeight={600}
          accent="inherit"
        />
        <ThemedText size="sm" accent="primaryMuted">
          {use.discountCode}
        </ThemedText>
      </div>
      <RoundIconButton
        type="flat"
        icon="close-circle-outline"
        label="labels.button.delete"
        disabled={!isOnline || isRunning}
        onPress={remove}
        testID={`removeDiscountCode-${use.discountCode}`}
      />
    </div>
  );
}

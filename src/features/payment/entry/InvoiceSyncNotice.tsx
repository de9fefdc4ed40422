/*
 * Shows how the sending of a bill stands before it can be paid: a spinner while it is under way,
 * or an error with a retry button once it is slow. It holds no state; both the flag and the retry
 * come from the caller.
 */
import { Button } from '@/components/buttons/Button';
import { Icon } from '@/components/icons/Icon';
import { Spinner } from '@/components/small/Spinner';
import { TranslatedText } from '@/components/text/TranslatedText';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { useAppTheme } from '@/components/theme/ThemeProvider';
import type { InvoiceSync } from './useInvoiceSyncBeforePayment';

const useStyles = makeThemedStyles(({ sizing }) => ({
  notice: { display: 'flex', flexDirection: 'column', alignItems: 'center', gap: sizing.spacing[30] },
}));

/** Until the back office has the bill as it stands here, it can have nobody charged for it. */
export function InvoiceSyncNotice({
  syncSlow,
  requestInvoiceSync,
}: Pick<InvoiceSync, 'syncSlow' | 'requestInvoiceSync'>) {
  const styles = useStyles();
  const { colors, sizing } = useAppTheme();
  // The choice hangs on syncSlow alone, so after a press on retry the spinner returns only when
  // the caller clears the flag. The status role lets screen readers announce the change without
  // moving the focus.
  return (
    <div className={styles.notice} role="status">
      {syncSlow ? (
        <>
          <Icon name="error-outline" size={sizing.iconSize.lg} color={colors.font.error} />
          <TranslatedText value="labels.gifto.syncFailed" accent="error" textAlign="center" />
          <Button type="secondary" label="labels.gifto.retrySync" onPress={requestInvoiceSync} testID="retrySync" />
        </>
      ) : (
        <>
          <Spinner size="large" />
          <TranslatedText value="labels.gifto.syncingInvoice" accent="secondary" textAlign="center" />
        </>
      )}
    </div>
  );
}

/*
 * Shows the number of listed bills and their sum in a small dialog. Both figures come finished
 * from the hook that also serves the list, so nothing is added up here.
 */
import { ConfirmModal } from '@/components/dialogs/ConfirmModal';
import { ThemedText } from '@/components/text/ThemedText';
import { TranslatedText } from '@/components/text/TranslatedText';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { moneyText } from '@/core/utils/money';
import { useOpenInvoicesList } from '../useOpenInvoicesList';

const useStyles = makeThemedStyles(({ sizing }) => ({
  facts: {
    display: 'grid',
    gridTemplateColumns: '1fr auto',
    alignItems: 'baseline',
    gap: `${sizing.spacing[30]}px ${sizing.spacing[50]}px`,
  },
}));

/**
 * A component of its own, because it is mounted only while the dialog is open. The hook behind the
 * totals therefore doesn't run for a closed dialog.
 */
function Totals() {
  const styles = useStyles();
  const { totalInvoices, totalInvoicesSum } = useOpenInvoicesList();
  // Shared by both figures to keep them alike; the const assertion preserves the literal types for
  // the spread.
  const figure = { size: 'xl', fontWeight: 700, textAlign: 'right' } as const;
  return (
    <div className={styles.facts}>
      <TranslatedText value="labels.openInvoices.totalInvoicesCount" />
      <ThemedText {...figure}>{totalInvoices}</ThemedText>
      <TranslatedText value="labels.openInvoices.totalInvoicesSum" />
      <ThemedText {...figure}>{moneyText(totalInvoicesSum)}</ThemedText>
    </div>
  );
}

/** How many bills are listed, and how much is on them. */
export function OpenInvoicesStatisticsModal({ open, onClose }: { open: boolean; onClose: () => void }) {
  return (
    <ConfirmModal visible={open} onClose={onClose} title="labels.openInvoices.title" size="small">
      {open && <Totals />}
    </ConfirmModal>
  );
}

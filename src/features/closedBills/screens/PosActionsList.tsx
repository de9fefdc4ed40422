/*
 * Draws the page of past invoices and owns the state its parts share: the search query, whether
 * the filter is open, and which dialog is shown. The right under HISTORY_RIGHT picks between the
 * searchable list and the actions for the last receipt, and the header's filter button follows the
 * same right. Both views hand an invoice number up through callbacks; that sets the dialog, and
 * the matching modal stays until it calls close. A confirmed filter replaces the query, which goes
 * down to the list and back into the filter modal.
 */
import { useContext, useState } from 'react';
import { RoundIconButton } from '@/components/buttons/RoundIconButton';
import { PageHeaderContext } from '@/components/navigation/pageHeader';
import { Badge } from '@/components/small/Badge';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { useSelector } from '@/core/store/hooks';
import { SendInvoiceToEmailModal } from '@/features/billing/SendInvoiceToEmailModal';
import { useSetting } from '@/features/config/useSetting';
import { selectDevices } from '@/features/devices/selectors';
import { hasReceiptPrinter } from '@/features/printing/rules/printerChoice';
import { selectRights } from '@/features/waiter/selectors';
import { CreditInvoiceModal } from '../credit/CreditInvoiceModal';
import { activeFilters, lastMonth } from '../historyQuery';
import { InvoiceHistoryFilterModal } from '../InvoiceHistoryFilterModal';
import { InvoiceReturnsModal } from '../InvoiceReturnsModal';
import { InvoiceTransactionsList } from './InvoiceTransactionsList';
import { LastReceiptActions } from './LastReceiptActions';

const HISTORY_RIGHT = 197;

/**
 * A minimum height of 0 lets the column shrink below its content inside a flex parent. The badge's
 * offsets are measured from the filter span, which is why that one is positioned relative.
 */
const useStyles = makeThemedStyles({
  page: { display: 'flex', flexDirection: 'column', height: '100%', minHeight: 0 },
  filter: { position: 'relative' },
  count: { position: 'absolute', top: -6, right: -6 },
});

/**
 * The comparison with 0 yields false when no filter is set; a bare count of 0 would be drawn by
 * React as text.
 */
function FilterButton({ count, open }: { count: number; open: () => void }) {
  const styles = useStyles();
  return (
    <span className={styles.filter}>
      <RoundIconButton icon="filter-variant" label="labels.kds.filter" onPress={open} testID="historyFilter" />
      {count > 0 && <Badge type="primary" size="small" label={String(count)} style={styles.count} />}
    </span>
  );
}

/**
 * Kind and invoice live in one value, so two dialogs can't be open at once and none opens without
 * an invoice number.
 */
type Dialog = { name: 'mail' | 'credit' | 'returns'; invoiceNo: number };

/** What was sold before: all of it, or for most waiters only the last bill. */
export function PosActionsList() {
  const styles = useStyles();
  const { renderPageHeader } = useContext(PageHeaderContext);
  // A right that is absent becomes false here, so the waiter gets the narrower view and the header
  // gets false, not undefined, as its action.
  const maySeeHistory = useSelector((state) => !!selectRights(state)[HISTORY_RIGHT]);
  const hasPrinter = hasReceiptPrinter(useSelector(selectDevices));
  const enableInvoiceToPdf = useSetting('enableInvoiceToPdf');
  const enableInvoiceHistoryToEmail = useSetting('enableInvoiceHistoryToEmail');
  // Held in state, the query stays the same object between renders until a filter is confirmed. A
  // hook such as useTransactions, which starts over for a new filter object, relies on that.
  const [query, setQuery] = useState(lastMonth);
  const [isFiltering, setFiltering] = useState(false);
  const [dialog, setDialog] = useState<Dialog | null>(null);
  // Takes the kind first and the invoice later: open('credit') is a handler, and calling it with
  // 1042 sets { name: 'credit', invoiceNo: 1042 }.
  const open = (name: Dialog['name']) => (invoiceNo: number) => setDialog({ name, invoiceNo });
  const close = () => setDialog(null);
  const ask = { onInvoiceToEmail: open('mail'), onCredit: open('credit') };
  return (
    <div className={styles.page}>
      {renderPageHeader({
        title: 'labels.posActions.invoicesHistory',
        actions: maySeeHistory && <FilterButton count={activeFilters(query)} open={() => setFiltering(true)} />,
      })}
      {maySeeHistory ? (
        <InvoiceTransactionsList
          {...ask}
          {...{ hasPrinter, enableInvoiceToPdf, enableInvoiceHistoryToEmail }}
          searchQuery={query}
          onShowReturns={open('returns')}
        />
      ) : (
        <LastReceiptActions {...ask} />
      )}
      <InvoiceHistoryFilterModal
        open={isFiltering}
        onClose={() => setFiltering(false)}
        currentQuery={query}
        onConfirm={setQuery}
      />
      {dialog?.name === 'mail' && <SendInvoiceToEmailModal invoiceNo={dialog.invoiceNo} onClose={close} />}
      {dialog?.name === 'credit' && <CreditInvoiceModal invoiceNo={dialog.invoiceNo} onClose={close} />}
      {dialog?.name === 'returns' && <InvoiceReturnsModal originalInvoiceNo={dialog.invoiceNo} onClose={close} />}
    </div>
  );
}

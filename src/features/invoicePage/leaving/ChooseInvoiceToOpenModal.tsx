import { shallowEqual } from 'react-redux';
import { ConfirmModal } from '@/components/dialogs/ConfirmModal';
import { SelectableListItem } from '@/components/lists/SelectableListItem';
import { ThemedText } from '@/components/text/ThemedText';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { useSelector } from '@/core/store/hooks';
import { moneyText } from '@/core/utils/money';
import { selectWaitingInvoices } from '../page/operations/leave';
import type { PageOperations } from '../types';

const useStyles = makeThemedStyles(({ sizing }) => ({
  list: { display: 'flex', flexDirection: 'column', gap: sizing.spacing[20] },
}));

type WaitingInvoices = Pick<PageOperations, 'openWaitingInvoice' | 'leaveWaitingInvoices'>;

/** The other parts of a bill that was split are still to be dealt with: which comes next? */
export function ChooseInvoiceToOpenModal({ openWaitingInvoice, leaveWaitingInvoices }: WaitingInvoices) {
  const styles = useStyles();
  const invoices = useSelector(selectWaitingInvoices, shallowEqual);
  return (
    <ConfirmModal
      visible
      size="small"
      title="labels.splitInvoice.splittedInvoicedOnHold"
      onClose={leaveWaitingInvoices}
    >
      <div className={styles.list} data-testid="chooseInvoiceToOpenModalList">
        {invoices.map(({ invoiceNo, invoiceSum }) => (
          <SelectableListItem
            key={invoiceNo}
            icon="receipt"
            title={String(invoiceNo)}
            hideUnselectedMarker
            onSelect={() => openWaitingInvoice(invoiceNo)}
            customRightIconRenderer={() => <ThemedText fontWeight={600}>{moneyText(invoiceSum)}</ThemedText>}
            testID={`choose-invoice-to-open-${invoiceNo}`}
          />
        ))}
      </div>
    </ConfirmModal>
  );
}

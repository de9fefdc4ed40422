import { ConfirmModal } from '@/components/dialogs/ConfirmModal';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { OpenInvoice } from './OpenInvoice';

interface TableOpenBillsModalProps {
  /** Nothing keeps the dialog closed. */
  invoiceNos: readonly number[] | null;
  onClose: () => void;
}

const useStyles = makeThemedStyles(({ sizing }) => ({
  list: { display: 'flex', flexDirection: 'column', gap: sizing.spacing[20], maxHeight: 400, overflowY: 'auto' },
}));

/** The bills of a table that has several. */
export function TableOpenBillsModal({ invoiceNos, onClose }: TableOpenBillsModalProps) {
  const styles = useStyles();
  return (
    <ConfirmModal visible={invoiceNos !== null} onClose={onClose} title="labels.openBills" scrollContent={false}>
      <div className={styles.list}>
        {invoiceNos?.map((invoiceNo) => (
          <OpenInvoice key={invoiceNo} invoiceNo={invoiceNo} hideActions />
        ))}
      </div>
    </ConfirmModal>
  );
}

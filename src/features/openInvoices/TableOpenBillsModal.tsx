/*
 * Lists in a dialog the bills whose numbers the caller hands over, each drawn by OpenInvoice with
 * its actions hidden. The caller decides whether the dialog is open: null closes it, while an
 * array opens it, even an empty one. The store is asked separately whether a bill still exists
 * under one of the numbers, and a text says so when none does.
 */
import { ConfirmModal } from '@/components/dialogs/ConfirmModal';
import { ONE_ROW } from '@/components/dialogs/dialogProps';
import { FadedScroll } from '@/components/lists/FadedScroll';
import { TranslatedText } from '@/components/text/TranslatedText';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { useSelector } from '@/core/store/hooks';
import { selectInvoice } from '@/features/invoice/selectors';
import { OpenInvoice } from './OpenInvoice';

interface TableOpenBillsModalProps {
  /** Nothing keeps the dialog closed. */
  invoiceNos: readonly number[] | null;
  onClose: () => void;
}

/**
 * The margin of -6 outside and the padding of 6 inside cancel each other out, so the two have to
 * change together.
 */
const useStyles = makeThemedStyles(({ sizing }) => ({
  list: { maxHeight: 412, margin: -6 },
  /** Room for the focus ring. */
  bills: { display: 'flex', flexDirection: 'column', gap: sizing.spacing[20], padding: 6 },
}));

/** The bills of a table that has several. */
export function TableOpenBillsModal({ invoiceNos, onClose }: TableOpenBillsModalProps) {
  const styles = useStyles();
  // They may all end at other tills while somebody looks at them.
  const areThere = useSelector((state) => !!invoiceNos?.some((invoiceNo) => selectInvoice(state, invoiceNo)));
  // With [7, 9], the loss of bill 7 alone leaves areThere true; the text comes only once 9 is gone
  // too.
  return (
    <ConfirmModal visible={invoiceNos !== null} onClose={onClose} title="labels.openBills" scrollContent={false}>
      <FadedScroll scrollThreshold={ONE_ROW} containerStyle={styles.list} style={styles.bills}>
        {invoiceNos?.map((invoiceNo) => (
          <OpenInvoice key={invoiceNo} invoiceNo={invoiceNo} hideActions />
        ))}
        {!areThere && (
          <TranslatedText
            value="labels.openInvoices.noOpenInvoices"
            type="title"
            accent="secondary"
            textAlign="center"
          />
        )}
      </FadedScroll>
    </ConfirmModal>
  );
}

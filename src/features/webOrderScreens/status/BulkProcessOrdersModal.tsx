/*
 * Asks for confirmation before all orders in progress are marked ready, showing how many orders
 * and how many bills that concerns. The counts follow the store while the dialog is open, and the
 * orders are selected once more when the button is pressed, so an order that arrived in between is
 * included. Success closes the dialog; failure leaves it open.
 */
import { ConfirmModal } from '@/components/dialogs/ConfirmModal';
import { ThemedText } from '@/components/text/ThemedText';
import { TranslatedText } from '@/components/text/TranslatedText';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { store } from '@/core/store/holder';
import { useDispatch, useSelector } from '@/core/store/hooks';
import { countEndingBills, markOrdersReady, selectOrdersInProgress } from '@/features/orderDesk/operations/bulkStatus';
import type { PlainTranslationKey } from '@/translations/key';

const useStyles = makeThemedStyles(({ sizing }) => ({
  counts: { display: 'flex', justifyContent: 'space-evenly', marginTop: sizing.spacing[50] },
}));

/**
 * A label with its number in large type below.
 */
const Count = ({ label, count }: { label: PlainTranslationKey; count: number }) => (
  <div>
    <TranslatedText value={label} textAlign="center" size="sm" />
    <ThemedText textAlign="center" size="2xl" fontWeight={700}>
      {count}
    </ThemedText>
  </div>
);

/** At closing time: all that is in preparation counts as handed over. */
export function BulkProcessOrdersModal({ onClose }: { onClose: () => void }) {
  const styles = useStyles();
  const dispatch = useDispatch();
  // Selects the number and not the list, so the dialog is drawn again only when the count changes.
  // At zero the confirm button is disabled.
  const orderCount = useSelector((state) => selectOrdersInProgress(state).length);
  // Counted from the same selection as the orders, so both numbers describe one state of the
  // store.
  const billCount = useSelector((state) => countEndingBills(state, selectOrdersInProgress(state)));
  // It has told of a failure; the dialog stays for another try.
  const markReady = () => dispatch(markOrdersReady(selectOrdersInProgress(store.getState()))).then(onClose, () => {});
  return (
    <ConfirmModal
      visible
      requireNetworkConnection
      title="labels.webOrders.bulkProcessOrdersTitle"
      primaryButtonLabel="labels.button.confirm"
      primaryDisabled={orderCount === 0}
      onPrimaryPress={markReady}
      secondaryButtonLabel="labels.button.cancel"
      onSecondaryPress={onClose}
      onClose={onClose}
    >
      <TranslatedText value="labels.webOrders.bulkProcessOrders" textAlign="center" />
      <TranslatedText value="labels.webOrders.ordersTempBillNotPrinted" textAlign="center" fontWeight={800} />
      <div className={styles.counts}>
        <Count label="labels.webOrders.bulkProcessOrdersAmount" count={orderCount} />
        <Count label="labels.webOrders.bulkProcessOrdersInvoicesAmount" count={billCount} />
      </div>
    </ConfirmModal>
  );
}

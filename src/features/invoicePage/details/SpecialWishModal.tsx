import { useMemo, useState } from 'react';
import { InfoNote } from '@/components/rows/InfoNote';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { MODIFIER_NOTE_TYPE } from '@/core/constants/codes';
import { store } from '@/core/store/holder';
import { useDispatch, useSelector } from '@/core/store/hooks';
import { submitInvoice } from '@/features/billing/operations/submitInvoice';
import { getProductModifiers } from '@/features/catalog/operations/productModifiers';
import { selectInvoice, selectInvoiceRows } from '@/features/invoice/selectors';
import type { InvoiceRow } from '@/features/invoice/types';
import { WebOrderDeliveryStatus } from '@/features/webOrders/rules/orderStates';

import { rowsOfSummary } from '@/features/webOrders/rules/summaryRows';
import type { WebOrder } from '@/features/webOrders/types';
import { InvoiceRowLine } from '../rows/InvoiceRowLine';
import { useRowSurroundings } from '../rows/rowSurroundings';
import { getRowsWithHeaders, isGuestHeader } from '../rows/rules/rowEntries';
import { WishesModal } from './WishesModal';

const MAY_CHANGE: readonly number[] = [WebOrderDeliveryStatus.new, WebOrderDeliveryStatus.preOrder];

const useStyles = makeThemedStyles(({ sizing }) => ({ hint: { marginTop: sizing.spacing[30] } }));

function Wishes({ row, onClose }: { row: InvoiceRow; onClose: () => void }) {
  const dispatch = useDispatch();
  const { invoiceNo, productId, priceClass } = row;
  const groups = useMemo(
    () => dispatch(getProductModifiers(productId, false, priceClass)).filter(({ type }) => type === MODIFIER_NOTE_TYPE),
    [dispatch, productId, priceClass],
  );
  // Another till may accept the order next, and print it as the back office knows it.
  const close = () => {
    if (selectInvoice(store.getState(), invoiceNo)?.own.isEdited) dispatch(submitInvoice(invoiceNo, false, false));
    onClose();
  };
  return <WishesModal row={row} groups={groups} onClose={close} />;
}

/** What was ordered on the web. As long as nobody cooks it, a waiter can add what the guest has asked for since. */
export function SpecialWishModal({ order }: { order: WebOrder }) {
  const styles = useStyles();
  const shop = useRowSurroundings();
  const held = useSelector((state) => selectInvoiceRows(state, order.invoice));
  const [editedId, edit] = useState<number | null>(null);
  const isWaiting = MAY_CHANGE.includes(order.deliveryStatus);
  const isUntold = isWaiting || order.deliveryStatus === WebOrderDeliveryStatus.declined;
  const entries = useMemo(() => {
    const rows = held.length > 0 || !order.invoiceDto ? held : rowsOfSummary(order.invoiceDto);
    // The kitchen gets it all at once, and has nothing of it while the order waits, nor when it was declined.
    const atOnce = rows.map((row) => ({ ...row, mealCourse: 0, ...(isUntold && { toLogicPrinter: row.quantity }) }));
    return getRowsWithHeaders(atOnce, { byGuest: false, decimals: shop.precision });
  }, [held, order.invoiceDto, shop.precision, isUntold]);
  const mayEdit = held.length > 0 && isWaiting && !!shop.rights.SpecialWish;
  const edited = mayEdit ? held.find(({ rowId }) => rowId === editedId) : undefined;
  return (
    <>
      {entries.map((entry) =>
        isGuestHeader(entry) ? null : (
          <InvoiceRowLine
            key={entry.row.rowId}
            entry={entry}
            shop={shop}
            selectRow={mayEdit ? () => edit(entry.row.rowId) : undefined}
          />
        ),
      )}
      {mayEdit && <InfoNote icon="comment" text="labels.webOrders.addSpecialWishInfo" containerStyle={styles.hint} />}
      {edited && <Wishes row={edited} onClose={() => edit(null)} />}
    </>
  );
}

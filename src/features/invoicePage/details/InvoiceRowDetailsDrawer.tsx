/*
 * Shows the selected row of the current bill in a drawer and decides what may be changed on it.
 * The page context holds only the row's id; the row itself is read from the store, so the drawer
 * follows each change to it. Details then works out once whether the row is fixed and what is
 * permitted, and passes that down to the sections. The state behind changing the row lives in
 * useRowChanges, whose dialog is drawn at the end of the details.
 */
import { Drawer } from '@/components/drawer/Drawer';
import { cx } from '@/components/theme/cx';
import { DeviceType, useDeviceType } from '@/components/theme/deviceType';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { useSelector } from '@/core/store/hooks';
import type { RootState } from '@/core/store/state';
import { presentRow } from '@/features/billing/ordering/operations/changeRow';
import { canGetDiscounts } from '@/features/discounts/rules/run';
import { initialInvoice } from '@/features/invoice/rules/initialRecords';
import { isDeletedForFiscal } from '@/features/invoice/rules/rowStatus';
import { isMainRow } from '@/features/invoice/rules/rows';
import { isInvoiceLockedForEdit } from '@/features/invoice/rules/tableInvoices';
import type { InvoiceRow } from '@/features/invoice/types';
import { InvoiceDiscountRow } from '../discounts/InvoiceDiscountRow';
import { useInvoicePageContext } from '../pageContext';
import { useRowSurroundings, withAllKitchens } from '../rows/rowSurroundings';
import { hasCardRefund, isServiceCharge, NO_PERMISSIONS, rowPermissions } from '../rows/rules/rowPermissions';
import { useRowChanges } from '../rows/useRowChanges';
import { useCurrentInvoice } from '../useCurrentInvoice';
import { ProductDetailsSection } from './ProductDetailsSection';
import { ProductStock } from './ProductStock';
import { RowActionsPanel } from './RowActionsPanel';
import { RowClientAndCourseSelector } from './RowClientAndCourseSelector';
import { RowModifiersSection } from './RowModifiersSection';
import { RowQuantityEditor } from './RowQuantityEditor';
import { SideDishHeader, titleOfRow } from './SideDishHeader';

const WIDTHS = { [DeviceType.Mobile]: '100%', [DeviceType.Tablet]: '60%', [DeviceType.Desktop]: '70%' } as const;

/**
 * Takes isMobile as an argument, as the paired blocks stand side by side on wide screens and below
 * each other on a phone. `choices` and `turned` are laid over `beside` and change only what
 * differs.
 */
const useStyles = makeThemedStyles(({ sizing }, isMobile: boolean) => ({
  details: { display: 'flex', flexDirection: 'column', gap: sizing.spacing[50] },
  beside: {
    display: 'flex',
    flexDirection: isMobile ? 'column' : 'row',
    gap: sizing.spacing[50],
    '& > *': isMobile ? {} : { flex: '1 1 0', minWidth: 0 },
  },
  /** On a tablet the names of guests and courses need the whole width. */
  choices: { flexWrap: 'wrap', '& > *': { flexBasis: isMobile ? 'auto' : 300 } },
  /** On a phone what can be done with the row comes before what it costs. */
  turned: isMobile ? { flexDirection: 'column-reverse' } : {},
}));

/**
 * Stands in when there is no current invoice. It is made once for the module, so renders without
 * an invoice all get the same object.
 */
const gone = initialInvoice();

/**
 * The drawer keys this by row id, so going from a side dish to its dish starts with fresh state
 * instead of carrying over an open dialog.
 */
function Details({ row }: { row: InvoiceRow }) {
  const styles = useStyles(useDeviceType() === DeviceType.Mobile);
  const { invoice = gone } = useCurrentInvoice();
  const shop = withAllKitchens(useRowSurroundings());
  const isRefunded = hasCardRefund(invoice);
  const isCharge = isServiceCharge(row, shop);
  // Any one of these reasons makes the whole row read-only. A returned row, one with an
  // originalDocRowId, is fixed only once the bill has a card refund; without that refund it can
  // still be changed unless another reason applies.
  const isFixed =
    isCharge ||
    isInvoiceLockedForEdit(invoice) ||
    invoice.own.isOverThere ||
    (isRefunded && !!row.originalDocRowId) ||
    isDeletedForFiscal(row.rowStatus);
  const changes = useRowChanges(row, shop, isFixed);
  // isFiscal is overridden for this one check only; the sections below get `shop` as it is. A
  // fixed row skips the check and gets no permissions at all.
  const may = isFixed ? NO_PERMISSIONS : rowPermissions(row, { ...shop, isFiscal: false }, isRefunded);
  const { Discount, DiscountsAfterTempBill } = shop.rights;
  // Needs the Discount right as well as a row that can get discounts; the second right is passed
  // on as a plain boolean. RowActionsPanel narrows this further for returned rows,
  // InvoiceDiscountRow gets it as it stands.
  const mayDiscount = !isFixed && !!Discount && canGetDiscounts(row, !!DiscountsAfterTempBill);
  return (
    <div className={styles.details} data-testid="invoice-row-details-scroll-view">
      <div className={cx(styles.beside, styles.choices)}>
        <RowQuantityEditor row={row} shop={shop} may={may} changes={changes} />
        {!isFixed && <RowClientAndCourseSelector row={row} />}
      </div>
      <div className={cx(styles.beside, styles.turned)}>
        <InvoiceDiscountRow row={row} precision={shop.precision} mayTakeOff={mayDiscount} />
        {!isFixed && (
          <RowActionsPanel invoice={invoice} row={row} shop={shop} changes={changes} mayDiscount={mayDiscount} />
        )}
      </div>
      {!isCharge && (
        <>
          <RowModifiersSection row={row} shop={shop} mayChange={!isFixed} />
          <ProductDetailsSection key={row.productId} product={shop.products[row.productId]} />
          <ProductStock row={row} />
        </>
      )}
      {changes.dialog}
    </div>
  );
}

/** One row of the bill, with all that can be done to it. It closes by itself when the row goes. */
export function InvoiceRowDetailsDrawer() {
  const deviceType = useDeviceType();
  const { invoiceNo, selectedRowId, setSelectedRowId } = useInvoicePageContext((page) => ({
    invoiceNo: page.invoiceNo,
    selectedRowId: page.selectedRowId,
    setSelectedRowId: page.setSelectedRowId,
  }));
  // Builds a selector for one row id. Without an id it gives undefined and doesn't search the
  // bill.
  const rowOf = (rowId: number | null | undefined) => (state: RootState) =>
    rowId ? presentRow(state, { invoiceNo, rowId }) : undefined;
  // Once the store has no such row, this is undefined, which sets `open` to false and takes the
  // details away.
  const row = useSelector(rowOf(selectedRowId));
  // Only a side dish has a master to look up. For a main row the id is null, `master` stays
  // undefined, and the drawer keeps its plain title instead of SideDishHeader.
  const master = useSelector(rowOf(row && !isMainRow(row) ? row.masterRowId : null));
  const title = useSelector((state) => (row ? titleOfRow(state, row) : ''));
  const close = () => setSelectedRowId(null);
  return (
    <Drawer
      open={!!row}
      onClose={close}
      title={title}
      translateTitle={false}
      customWidth={WIDTHS[deviceType]}
      customHeader={
        row && master && <SideDishHeader row={row} master={master} showRow={setSelectedRowId} close={close} />
      }
    >
      {row && <Details key={row.rowId} row={row} />}
    </Drawer>
  );
}

import { Drawer } from '@/components/drawer/Drawer';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { useSelector } from '@/core/store/hooks';
import { presentRow } from '@/features/billing/ordering/operations/changeRow';
import { selectProduct } from '@/features/catalog/selectors';
import { useSetting } from '@/features/config/useSetting';
import { initialInvoice } from '@/features/invoice/rules/initialRecords';
import { isDeletedForFiscal } from '@/features/invoice/rules/rowStatus';
import { isInvoiceLockedForEdit } from '@/features/invoice/rules/tableInvoices';
import type { InvoiceRow } from '@/features/invoice/types';
import { StoreStockState } from '@/features/stock/StoreStockState';
import { useInvoicePageContext } from '../pageContext';
import { useRowSurroundings, withAllKitchens } from '../rows/rowSurroundings';
import { hasCardRefund, isServiceCharge, NO_PERMISSIONS, rowPermissions } from '../rows/rules/rowPermissions';
import { useRowChanges } from '../rows/useRowChanges';
import { useCurrentInvoice } from '../useCurrentInvoice';
import { RowActionsPanel } from './RowActionsPanel';
import { RowClientAndCourseSelector } from './RowClientAndCourseSelector';
import { RowQuantityEditor } from './RowQuantityEditor';

const useStyles = makeThemedStyles(({ sizing }) => ({
  details: { display: 'flex', flexDirection: 'column', gap: sizing.spacing[50] },
}));

const gone = initialInvoice();

function ProductStock({ row, isCharge }: { row: InvoiceRow; isCharge: boolean }) {
  const product = useSelector((state) => selectProduct(state, row.productId));
  const isShown = useSetting('showStoreState') && product && !product.isService && !isCharge;
  return isShown ? (
    <StoreStockState key={product.productId} productId={product.productId} unit={product.mainUnit} />
  ) : null;
}

function Details({ row }: { row: InvoiceRow }) {
  const styles = useStyles();
  const { invoice = gone } = useCurrentInvoice();
  const shop = withAllKitchens(useRowSurroundings());
  const changes = useRowChanges(row, shop);
  const isRefunded = hasCardRefund(invoice);
  const isFixed =
    isServiceCharge(row, shop) ||
    isInvoiceLockedForEdit(invoice) ||
    (isRefunded && !!row.originalDocRowId) ||
    isDeletedForFiscal(row.rowStatus);
  const may = isFixed ? NO_PERMISSIONS : rowPermissions(row, { ...shop, isFiscal: false }, isRefunded);
  return (
    <div className={styles.details} data-testid="invoice-row-details-scroll-view">
      <RowQuantityEditor row={row} shop={shop} may={may} changes={changes} />
      {!isFixed && (
        <>
          <RowClientAndCourseSelector row={row} />
          <RowActionsPanel invoice={invoice} row={row} shop={shop} changes={changes} />
        </>
      )}
      <ProductStock row={row} isCharge={isServiceCharge(row, shop)} />
      {changes.dialog}
    </div>
  );
}

/** One row of the bill, with all that can be done to it. It closes by itself when the row goes. */
export function InvoiceRowDetailsDrawer() {
  const { invoiceNo, selectedRowId, setSelectedRowId } = useInvoicePageContext((page) => ({
    invoiceNo: page.invoiceNo,
    selectedRowId: page.selectedRowId,
    setSelectedRowId: page.setSelectedRowId,
  }));
  const row = useSelector((state) =>
    selectedRowId === null ? undefined : presentRow(state, { invoiceNo, rowId: selectedRowId }),
  );
  const product = useSelector((state) => row && selectProduct(state, row.productId));
  return (
    <Drawer
      open={!!row}
      onClose={() => setSelectedRowId(null)}
      title={product?.productOriginalName ?? product?.productName ?? ''}
      translateTitle={false}
    >
      {row && <Details key={row.rowId} row={row} />}
    </Drawer>
  );
}

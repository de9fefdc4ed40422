import { useMemo } from 'react';
import { MODIFIER_EXTRA_TYPE, MODIFIER_NOTE_TYPE } from '@/core/constants/codes';
import { useDispatch, useSelector } from '@/core/store/hooks';
import { getProductModifiers } from '@/features/catalog/operations/productModifiers';
import { isTare } from '@/features/invoice/rules/rowStatus';
import { isMainRow } from '@/features/invoice/rules/rows';
import { selectInvoiceRows } from '@/features/invoice/selectors';
import type { InvoiceRow } from '@/features/invoice/types';
import { useInvoicePageContext } from '../pageContext';
import type { RowSurroundings } from '../rows/rowSurroundings';
import { ProductSidesSection } from './ProductSidesSection';
import { RowSpecialWishesPanel } from './RowSpecialWishesPanel';

interface RowModifiersSectionProps {
  row: InvoiceRow;
  shop: RowSurroundings;
  mayChange: boolean;
}

/** The side dishes of a row, and what the guest wants of it. */
export function RowModifiersSection({ row, shop, mayChange }: RowModifiersSectionProps) {
  const dispatch = useDispatch();
  const { invoiceNo, rowId, productId, priceClass } = row;
  const showRow = useInvoicePageContext((page) => page.setSelectedRowId);
  const rows = useSelector((state) => selectInvoiceRows(state, invoiceNo));
  const groups = useMemo(
    () => dispatch(getProductModifiers(productId, false, priceClass)),
    [dispatch, productId, priceClass],
  );
  const sideRows = rows.filter((side) => side.masterRowId === rowId && !isTare(side.rowStatus) && side !== row);
  const extras = groups.filter(({ type }) => type === MODIFIER_EXTRA_TYPE);
  const notes = groups.filter(({ type }) => type === MODIFIER_NOTE_TYPE);
  return (
    <>
      {isMainRow(row) && extras.length + sideRows.length > 0 && (
        <ProductSidesSection
          row={row}
          groups={extras}
          sideRows={sideRows}
          shop={shop}
          mayChange={mayChange}
          showRow={showRow}
        />
      )}
      {shop.rights.SpecialWish && <RowSpecialWishesPanel row={row} groups={notes} />}
    </>
  );
}

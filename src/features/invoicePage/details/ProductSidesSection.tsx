/*
 * Lists the side dishes of a row and lets the waiter change them in a modal. The rows to show come
 * in from the caller, while the choice on offer is worked out here from the groups and the
 * catalogue. What is chosen goes to the store as one changeSides operation.
 */
import { useState } from 'react';
import { Button } from '@/components/buttons/Button';
import { TranslatedText } from '@/components/text/TranslatedText';
import { addPosErrorLog } from '@/core/log/appLogger';
import { store } from '@/core/store/holder';
import { useSelector } from '@/core/store/hooks';
import { presentRow } from '@/features/billing/ordering/operations/changeRow';
import { changeSides } from '@/features/billing/ordering/operations/changeSides';
import type { ModifierGroup } from '@/features/catalog/types';
import { selectInvoice } from '@/features/invoice/selectors';
import type { InvoiceRow } from '@/features/invoice/types';
import { offeredWith } from '@/features/vouchers/rules/tickets';
import { ModifiersModal } from '../modifiers/ModifiersModal';
import { InvoiceRowLine } from '../rows/InvoiceRowLine';
import type { RowSurroundings } from '../rows/rowSurroundings';
import { invoiceRowRights } from '../rows/rules/invoiceRowRights';
import { DetailSection } from './DetailSection';

interface ProductSidesSectionProps {
  row: InvoiceRow;
  /** The side dishes that go with the product. */
  groups: readonly ModifierGroup[];
  sideRows: readonly InvoiceRow[];
  shop: RowSurroundings;
  mayChange: boolean;
  showRow: (rowId: number) => void;
}

/** What comes with a dish. Each of them can be looked at by itself. */
export function ProductSidesSection({ row, groups, sideRows, shop, mayChange, showRow }: ProductSidesSectionProps) {
  const [isChoosing, choose] = useState(false);
  // Setting state while rendering makes React render again at once, before the modal could appear.
  // The test of isChoosing stops this from looping, and the modal doesn't come back by itself if
  // changes are allowed again.
  if (!mayChange && isChoosing) choose(false);
  const catalogue = useSelector((state) => state.products);
  // The modal and changeSides must get this same list, so that a selection is applied to the
  // groups it was made from.
  const offered = offeredWith(row, groups, catalogue);
  // A returned row gets no button, and its side dishes can't be opened from the list.
  const isReturned = !!row.originalDocRowId;
  const { invoiceNo } = row;
  // Reads the store when it is called, not when the section was drawn, since the side dish may
  // have changed while the modal was open. A side row that is already gone counts as removable; if
  // the invoice is gone but the side row was found, the answer is no.
  const canRemoveSideRow = (rowId: number): boolean => {
    const state = store.getState();
    const [invoice, side] = [selectInvoice(state, invoiceNo), presentRow(state, { invoiceNo, rowId })];
    return !side || (!!invoice && invoiceRowRights.canRemoveRowSideDish(invoice, side, shop, shop.rights));
  };
  // The button needs at least one group to choose from. Its icon and label depend on whether there
  // are side dishes yet.
  const button = mayChange && !isReturned && groups.length > 0 && (
    <Button
      type="secondary"
      size="medium"
      leftIcon={sideRows.length > 0 ? 'edit' : 'add'}
      label={sideRows.length > 0 ? 'labels.modifiers.changeSideDishes' : 'labels.modifiers.addSideDishes'}
      onPress={() => choose(true)}
    />
  );
  return (
    <DetailSection title="labels.productSides.title" button={button}>
      {sideRows.length === 0 && <TranslatedText value="labels.productSides.noSides" size="sm" fontStyle="italic" />}
      <div>
        {sideRows.map((side) => (
          <InvoiceRowLine
            key={side.rowId}
            entry={{ row: side, subRows: [] }}
            shop={shop}
            selectRow={isReturned ? undefined : () => showRow(side.rowId)}
          />
        ))}
      </div>
      {isChoosing && (
        <ModifiersModal
          modifiers={offered}
          isProductAdd={false}
          addedRowModifiers={row.modifiers}
          canRemoveSideRow={canRemoveSideRow}
          onSubmit={(selected) => {
            // A failed change is only written to the log; the waiter gets no message from here.
            // The same canRemoveSideRow goes along, so the operation can ask again at the moment
            // of the change.
            store.dispatch(changeSides(row, offered, selected, canRemoveSideRow)).catch((error) => {
              void addPosErrorLog(`The side dishes of row ${row.rowId} were not changed: ${error}`);
            });
          }}
          onClose={() => choose(false)}
        />
      )}
    </DetailSection>
  );
}

import { useState } from 'react';
import { ConfirmModal } from '@/components/dialogs/ConfirmModal';
import { NumberInput } from '@/components/inputs/NumberInput';
import { PosAction } from '@/core/constants/posActions';
import { useDispatch } from '@/core/store/hooks';
import type { ThunkAction } from '@/core/store/thunk';
import { precisionRound } from '@/core/utils/numbers';
import { presentRow } from '@/features/billing/ordering/operations/changeRow';
import { editInvoiceRow } from '@/features/invoice/actions';
import { setManuallyOverwrittenPrice } from '@/features/invoice/rules/rowStatus';
import type { InvoiceRow } from '@/features/invoice/types';
import { addLog } from '@/features/logs/actions';
import { composeLog } from '@/features/logs/rules/composeLog';

const LONGEST_PRICE = 10;

/** A price that was typed stays: no discount and no price list touches it. */
const overwritePrice =
  (key: InvoiceRow, price: number, precision: number): ThunkAction =>
  (dispatch, getState) => {
    const row = presentRow(getState(), key);
    if (!row) return;
    const { invoiceNo, rowId, productId, quantity, discountPrice, plannedPrice, rowStatus } = row;
    const sumAt = (unit: number) => precisionRound(unit * quantity, precision);
    const fields = { invoice: invoiceNo, productId, quantity: sumAt(discountPrice ?? plannedPrice) };
    dispatch(
      addLog(composeLog(PosAction.priceChange, { ...fields, actionSum: sumAt(price), description: 'Price change' })),
    );
    dispatch(
      editInvoiceRow({
        invoiceNo,
        rowId,
        plannedPrice: price,
        discountPrice: price,
        discounts: [],
        discountEnabled: false,
        rowStatus: setManuallyOverwrittenPrice(rowStatus),
      }),
    );
  };

interface RowPriceChangeModalProps {
  row: InvoiceRow;
  precision: number;
  onClose: () => void;
}

/** Sells a row at another price. It is there while it is open. */
export function RowPriceChangeModal({ row, precision, onClose }: RowPriceChangeModalProps) {
  const dispatch = useDispatch();
  const [text, setText] = useState(String(row.plannedPrice));
  const price = precisionRound(Number.parseFloat(text), precision);
  const isSame = Number.isNaN(price) || price === row.plannedPrice;
  const confirm = (): void => {
    if (isSame) return;
    dispatch(overwritePrice(row, price, precision));
    onClose();
  };
  return (
    <ConfirmModal
      visible
      size="small"
      title="labels.newUnitPrice"
      onClose={onClose}
      onSecondaryPress={onClose}
      secondaryButtonLabel="labels.button.cancel"
      onPrimaryPress={confirm}
      primaryButtonLabel="labels.button.confirm"
      primaryDisabled={isSame}
    >
      <NumberInput
        label="labels.newPrice"
        property="newPrice"
        value={text}
        onTextChange={(_property, typed) => setText(typed)}
        maxLength={LONGEST_PRICE}
        autoFocus
        selectTextOnFocus
        onSubmitEditing={confirm}
      />
    </ConfirmModal>
  );
}

import { useState } from 'react';
import { NumberInput } from '@/components/inputs/NumberInput';
import { roundQuantity } from '@/core/utils/numbers';
import { ReturnDrawer } from './ReturnDrawer';
import type { Quantities, ReturnableRow } from './returnedRows';
import { quickQuantities, remaining, returnedQuantity, withQuantity } from './returnedRows';

interface ReturnQuantityModalProps {
  row: ReturnableRow;
  returnQuantities: Quantities;
  onSetReturnQuantity: (quantities: Quantities) => void;
  onClose: () => void;
}

export function ReturnQuantityModal({ row, returnQuantities, onSetReturnQuantity, onClose }: ReturnQuantityModalProps) {
  const [text, setText] = useState(String(returnedQuantity(row, returnQuantities)));
  const quantity = roundQuantity(Number(text));
  const isPossible = text !== '' && quantity > 0 && quantity <= remaining(row);
  return (
    <ReturnDrawer
      title={row.productName}
      label="labels.creditInvoice.returnAmount"
      quickLabel="labels.creditInvoice.quickOptions"
      quick={quickQuantities(row).map(String)}
      text={text}
      choose={setText}
      confirm={isPossible ? () => onSetReturnQuantity(withQuantity(returnQuantities, row, quantity)) : undefined}
      onClose={onClose}
    >
      <NumberInput
        label="labels.quantity"
        value={text}
        allowDecimal
        maxValue={remaining(row)}
        onTextChange={(_name, typed) => setText(typed)}
        rightIcon={text ? 'close' : undefined}
        rightIconPress={() => setText('')}
      />
    </ReturnDrawer>
  );
}

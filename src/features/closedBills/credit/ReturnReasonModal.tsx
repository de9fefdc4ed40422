import { useState } from 'react';
import { TextInput } from '@/components/inputs/TextInput';
import { useSelector } from '@/core/store/hooks';
import { useTranslate } from '@/translations/useTranslate';
import { ReturnDrawer } from './ReturnDrawer';
import type { Reasons, ReturnableRow } from './returnedRows';
import { withReason } from './returnedRows';

const LONGEST = 1024;

interface ReturnReasonModalProps {
  row: ReturnableRow;
  reasons: Reasons;
  onSetReason: (reasons: Reasons) => void;
  onClose: () => void;
}

export function ReturnReasonModal({ row, reasons, onSetReason, onClose }: ReturnReasonModalProps) {
  const translate = useTranslate();
  const wishes = useSelector((state) => state.invoiceRows.specialWishes);
  const [text, setText] = useState(reasons[row.rowId] ?? '');
  return (
    <ReturnDrawer
      title={translate('labels.creditInvoice.enterReturnReasonForProduct', { productName: row.productName })}
      label="labels.creditInvoice.returnReason"
      quickLabel="labels.creditInvoice.returnReasonQuick"
      quick={[...new Set(wishes.map(({ name }) => name))]}
      text={text}
      choose={setText}
      confirm={() => onSetReason(withReason(reasons, row, text))}
      onClose={onClose}
    >
      <TextInput
        label="labels.creditInvoice.specifyReason"
        value={text}
        maxLength={LONGEST}
        onTextChange={(_name, typed) => setText(typed)}
        rightIcon={text ? 'close' : undefined}
        rightIconPress={() => setText('')}
      />
    </ReturnDrawer>
  );
}

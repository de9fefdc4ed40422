import { useState } from 'react';
import { ConfirmModal } from '@/components/dialogs/ConfirmModal';
import { useDispatch, useSelector } from '@/core/store/hooks';
import { useSetting } from '@/features/config/useSetting';
import { selectInvoice } from '@/features/invoice/selectors';
import { changeInvoice } from '../operations/changeInvoice';
import { InvoiceFeatureModal } from './InvoiceFeatureModal';
import { isFeatureAcceptable } from './rules/featureText';

interface InvoiceFeatureDialogProps {
  invoiceNo: number;
  onClose: () => void;
  /** In place of `onClose`, once the feature is on the bill. */
  onConfirm?: () => void;
}

/** Gives a bill its feature. It is there while it is open. */
export function InvoiceFeatureDialog({ invoiceNo, onClose, onConfirm = onClose }: InvoiceFeatureDialogProps) {
  const dispatch = useDispatch();
  const held = useSelector((state) => selectInvoice(state, invoiceNo)?.feature ?? '');
  const [feature, setFeature] = useState(held);
  const mandatory = useSetting('featureMandatory');
  return (
    <ConfirmModal
      visible
      title="labels.invoiceFeature"
      onClose={onClose}
      onSecondaryPress={onClose}
      secondaryButtonLabel="labels.button.cancel"
      onPrimaryPress={() => {
        dispatch(changeInvoice({ feature: feature.trim(), featureFilled: true }, invoiceNo));
        onConfirm();
      }}
      primaryButtonLabel="labels.button.confirm"
      primaryDisabled={!isFeatureAcceptable(feature, mandatory)}
    >
      <InvoiceFeatureModal invoiceFeature={feature} handleFeatureChange={setFeature} />
    </ConfirmModal>
  );
}

/*
 * Hands the bill's feature to a shared modal and writes each change into the dialog's header
 * answers, keeping the header's other fields.
 */
import { InvoiceFeatureModal } from '@/features/billing/questions/InvoiceFeatureModal';
import type { CloseStepProps } from '../closeSteps';

export function FeatureStep({ invoice, dialog: { answers, answer } }: CloseStepProps) {
  const { header } = answers;
  return (
    <InvoiceFeatureModal
      invoiceFeature={header.feature ?? invoice.feature ?? ''}
      handleFeatureChange={(feature) => answer({ header: { ...header, feature } })}
    />
  );
}

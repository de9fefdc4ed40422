/*
 * Props shared by the payment screen settings; change takes just the edited fields.
 */
import type { TransactionUiFormState } from '@/features/terminals/sdk/transactionUi';

export interface TransactionUiProps {
  value: TransactionUiFormState;
  disabled: boolean;
  change: (fields: Partial<TransactionUiFormState>) => void;
}

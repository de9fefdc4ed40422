import type { TransactionUi } from '@/features/terminals/sdk/transactionUi';

export interface TransactionUiProps {
  value: TransactionUi;
  disabled: boolean;
  change: (fields: Partial<TransactionUi>) => void;
}

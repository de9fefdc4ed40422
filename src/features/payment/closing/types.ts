import type { StatisticsAnswers } from '@/features/billing/questions/rules/answers';
import type { Invoice, SalesPerson } from '@/features/invoice/types';
import type { PaymentAmounts } from '../types';
import type { Tips } from './tips';

/** A bill that its last payment has just settled. */
export interface ClosingBill {
  invoiceNo: number;
  amounts: PaymentAmounts;
  /** The bill's page takes over: it leaves the bill, unless it is to stay. */
  closePaymentConfirmation: (stay?: boolean) => void;
}

/** What the cashier has chosen before the bill ends. */
export interface CloseAnswers {
  printsReceipt: boolean;
  printerRowId: number | null;
  sendsMail: boolean;
  mail: string;
  makesPdf: boolean;
  /** Fields of the bill. */
  header: Partial<Invoice>;
  tips: Tips;
  statistics: StatisticsAnswers;
  salesPerson: SalesPerson | null;
  /** The back office may know of another one. */
  isSalesPersonAwaited: boolean;
}

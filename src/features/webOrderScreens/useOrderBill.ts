import { useSelector } from '@/core/store/hooks';
import { roundMoney, subtract } from '@/core/utils/numbers';
import { selectInvoice } from '@/features/invoice/selectors';
import type { WebOrder } from '@/features/webOrders/types';

export interface OrderBill {
  sum: number;
  toPay: number;
  tableId?: string | null;
  comment?: string | null;
}

/** The order's bill as the till holds it, or else as it came with the order. */
export function useOrderBill({ invoice, invoiceDto }: WebOrder): OrderBill | undefined {
  const held = useSelector((state) => selectInvoice(state, invoice));
  const bill = held ?? invoiceDto;
  if (!bill) return undefined;
  const toPay = roundMoney(subtract(bill.invoiceSum, bill.paid));
  return { sum: bill.invoiceSum, toPay, tableId: held?.tableId, comment: bill.feature };
}

/*
 * Lets a guest pay part of a bill on a phone. A till's request stores an open payment and gets a
 * link with its id; `payOnPhone` later takes that id, adds the payment to the bill and tells the
 * tills. The `phonePayments` table joins the two steps and remembers what has been paid.
 */
import type { InvoicePayment } from '@/features/invoice/types';
import type { BackOffice } from './backOffice';
import { billHeader, laterTime, paidAmount } from './bills';
import type { Call, Routes } from './call';
import { integer, Refusal, record } from './call';

/** A page on which a guest can pay a part of a bill, once. */
export interface PhonePayment {
  id: number;
  invoiceNo: number;
  amount: number;
  /** Milliseconds since 1970. */
  asked: number;
  isPaid: boolean;
}

/**
 * Adds this table to the shared row types, so that `tables.get` and `tables.put` know what it
 * holds.
 */
declare module './tables' {
  interface TableRows {
    phonePayments: PhonePayment;
  }
}

function open({ tables, body, now }: Call) {
  const { invoiceNo: asked, amount } = record(body);
  const invoiceNo = integer(asked, 'invoiceNo');
  // Checked before a key is taken, so a refused request leaves no row behind.
  if (!tables.get('bills', invoiceNo)) throw new Refusal(404, 'Invoice_NotFound', `There is no invoice ${invoiceNo}`);
  const id = tables.nextKey('phonePayments');
  tables.put('phonePayments', id, { id, invoiceNo, amount: Number(amount), asked: now(), isPaid: false });
  return { paymentLink: `https://pay.example/${invoiceNo}/${id}` };
}

export const phonePaymentRoutes: Routes = {
  'POST EveryPay/OneOffPayments': open,
  'POST EveryPay/VornPayQrCode': ({ body }) => `https://pay.example/${record(body).invoiceId}`,
};

/** The guest has paid on a phone: the bill gets it, and all tills of its sale point hear of it. */
export function payOnPhone({ tables, tell }: Pick<BackOffice, 'tables' | 'tell'>, id: number, paymentType: number) {
  const asked = tables.get('phonePayments', id);
  const bill = asked && tables.get('bills', asked.invoiceNo);
  // An unknown id, a missing bill or a payment already made changes nothing and tells nobody, so a
  // second call can't pay twice.
  if (!asked || !bill || asked.isPaid) return;
  tables.put('phonePayments', id, { ...asked, isPaid: true });
  const time = new Date().toISOString();
  const paymentTypeDto = { paying: true, tip: false };
  const { invoiceNo, amount: paymentSum } = asked;
  const payment = { rowId: id, invoiceNo, paymentType, paymentSum, paymentTime: time, paymentTypeDto, fromWeb: true };
  const payments = [...bill.header.payments, payment as InvoicePayment];
  const lastUpdateTime = laterTime(time, bill.header.lastUpdateTime);
  // The paid amount is worked out anew from all payments, the new one included, so it can't drift
  // from the list.
  const header = { ...bill.header, payments, paid: paidAmount(payments), lastUpdateTime };
  const paid = tables.put('bills', invoiceNo, { ...bill, header });
  // Goes by the sale point of the bill, not by the till that asked for the link.
  const tills = tables.all('cashpoints').filter(({ salepointId }) => salepointId === bill.salepointId);
  tell(
    { event: 'invoice', action: 'Update', content: billHeader(tables, paid) },
    tills.map(({ cashpointId }) => cashpointId),
  );
}

import { createHash } from 'node:crypto';
import type { ZatcaStatus } from '@/features/cashpoint/types';
import type { Call, Routes } from '../call';
import { integer, Refusal, record, text } from '../call';

/** The one-time code that the tax office's portal would show. */
export const PORTAL_CODE = '123456';

const STATUS = 'Zatca/Status';
const YEAR = 365 * 24 * 60 * 60 * 1000;

/** A bill as the tax office has signed it. */
interface SignedBill {
  invoiceNo: number;
  invoiceSum: number;
  rowsCount: number;
  closed: string;
  qrCode: string;
}

declare module '../tables' {
  interface TableRows {
    signedBills: SignedBill;
  }
}

const statusOf = ({ tables }: Call) => tables.get('fixedAnswers', STATUS)?.data as ZatcaStatus | undefined;

function onboard(call: Call) {
  const { otp, orgInfo } = record(call.body);
  if (otp !== PORTAL_CODE) throw new Refusal(400, 'Zatca_OtpInvalid', 'The one-time code is wrong or was used before');
  text(record(orgInfo, 'orgInfo').vatNo, 'vatNo');
  const certExpirationUtc = new Date(call.now() + YEAR).toISOString().slice(0, 19);
  const data = { ...statusOf(call), moduleActive: true, posOnboardingStatus: 'onboarded', certExpirationUtc };
  call.tables.put('fixedAnswers', STATUS, { path: STATUS, data });
  return null;
}

const filler = (from: string, outputLength: number): Buffer =>
  createHash('shake256', { outputLength }).update(from).digest();

const SELLER = ['Tern & Thistle Ltd', '310122393500003'];
const VAT_SHARE = 15 / 115;

/**
 * What the tax office's own app reads: field after field, each with its number and length. First who sold, when and for how
 * much, then what only that app understands, and what makes the code as long as it is.
 */
function codeOf(closed: string, invoiceSum: number): string {
  const document = [...SELLER, closed, invoiceSum.toFixed(2), (invoiceSum * VAT_SHARE).toFixed(2)];
  const [hash, signature] = [32, 70].map((length) => filler(document.join('|'), length).toString('base64'));
  const fields = [...document, hash ?? '', signature ?? '', filler('key', 88), filler('stamp', 72)];
  const parts = fields.flatMap((field, index) => {
    const value = Buffer.from(field);
    return [Buffer.of(index + 1, value.length), value];
  });
  return Buffer.concat(parts).toString('base64');
}

const answerOf = ({ qrCode, closed }: SignedBill) => ({
  qrCode,
  invoiceCloseTime: closed,
  uuid: '',
  isStandardInvoice: false,
  warningMessages: '',
  errorMessages: '',
});

/** A document that was signed before, its answer lost, is known by its number, sum and time. */
function sign(call: Call) {
  const body = record(call.body);
  const invoiceNo = integer(body.invoiceNo, 'invoiceNo');
  const bill = call.tables.get('bills', invoiceNo);
  if (statusOf(call)?.posOnboardingStatus !== 'onboarded') {
    throw new Refusal(400, 'Zatca_NotOnboarded', 'This POS is not onboarded');
  }
  if (!bill) throw new Refusal(404, 'Invoice_NotFound', `There is no invoice ${invoiceNo}`);
  const closed = text(body.closed, 'closed');
  const before = call.tables.get('signedBills', invoiceNo);
  if (before?.closed === closed && before.invoiceSum === body.invoiceSum) return answerOf(before);
  if (bill.header.invoiceSum !== body.invoiceSum || bill.rows.length !== body.rowsCount) {
    throw new Refusal(409, 'Zatca_InvoiceDiffers', 'The back office has another sum or other rows');
  }
  if (bill.header.closed) throw new Refusal(409, 'Zatca_InvoiceClosed', 'The invoice has ended without a signature');
  if (before) {
    throw new Refusal(409, 'Zatca_SignedAlready', 'Another document was signed for this invoice');
  }
  const { invoiceSum } = bill.header;
  const qrCode = codeOf(closed, invoiceSum);
  const signed = { invoiceNo, invoiceSum, rowsCount: bill.rows.length, closed, qrCode };
  return answerOf(call.tables.put('signedBills', invoiceNo, signed));
}

export const zatcaRoutes: Routes = { 'POST Zatca/OnboardPos': onboard, 'POST Zatca/SubmitInvoice': sign };

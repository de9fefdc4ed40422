import type { PaymentType } from '@/features/paymentTypes/types';
import type { Call, Routes } from '../call';
import { Answer, record, text } from '../call';
import { changed } from '../changes';
import { INSTALLATION, terminalCloud } from '../terminalCloud';

declare module '../tables' {
  interface TableRows {
    paymentTypes: PaymentType;
    vouchers: { voucherId: number; codeCreation: number; codePrefix: string; printerType: number };
  }
}

/** Adds the merchant's key, and passes the message on to the maker of the card terminals. */
async function relay({ tables, body }: Call): Promise<unknown> {
  const { url, payload, method } = record(body);
  const cloud = terminalCloud(tables);
  // Nobody has said whether such answers come in a wrapping of its own: here every other one does.
  cloud.isWrapped = !cloud.isWrapped;
  const answer = await cloud.relay(text(url, 'url'), text(method, 'method'), text(payload, 'payload'));
  const isWrapped = cloud.isWrapped && answer.status === 200;
  return isWrapped ? answer.body : new Answer(answer.body, undefined, answer.status);
}

export const paymentRoutes: Routes = {
  'GET PaymentTypes': changed('paymentTypes'),
  'GET Vouchers': changed('vouchers'),
  'POST Adyen/Proxy': relay,
  'POST Ziina/Session': ({ body }) => ({ sdkData: `for ${record(body).setupToken}`, installationId: INSTALLATION }),
  'POST Ziina/PaymentIntent': ({ newId }) => ({ id: `intent-${newId()}`, status: 'requires_payment_instrument' }),
};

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
  const answer = await terminalCloud(tables).relay(text(url, 'url'), text(method, 'method'), text(payload, 'payload'));
  return answer.status === 200 ? answer.body : new Answer(answer.body, undefined, answer.status);
}

export const paymentRoutes: Routes = {
  'GET PaymentTypes': changed('paymentTypes'),
  'GET Vouchers': changed('vouchers'),
  'POST Adyen/Proxy': relay,
  'POST Ziina/Session': ({ body }) => ({ sdkData: `for ${record(body).setupToken}`, installationId: INSTALLATION }),
  'POST Ziina/PaymentIntent': ({ newId }) => ({ id: `intent-${newId()}`, status: 'requires_payment_instrument' }),
};

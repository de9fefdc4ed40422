import type { Call, Routes } from '../call';
import { Refusal, record, text } from '../call';

/** A guest who has checked in with the app of a partner. */
export interface PartnerGuest {
  id: number;
  label: string;
  paymentReference: string;
  /** What the partner gives them: a discount of ours, and its percentage. */
  discountId?: number;
  discount?: number;
}

declare module '../tables' {
  interface TableRows {
    partnerGuests: PartnerGuest;
  }
}

/** Nothing for a code that isn't the partner's; what the partner itself refuses comes in the partner's words. */
function validate({ tables, body }: Call) {
  const code = text(record(body).paymentReference, 'paymentReference');
  if (code.endsWith('-USED')) {
    throw new Refusal(400, 'Forus_Refused', `400 Bad Request: {"message":"The code ${code} was used before"}`);
  }
  const guest = tables.all('partnerGuests').find(({ paymentReference }) => paymentReference === code);
  return guest ? { discountId: guest.discountId ?? null, discount: guest.discount ?? null } : null;
}

export const partnerAppRoutes: Routes = {
  'GET Forus/Checkins': ({ tables }) =>
    tables.all('partnerGuests').map(({ id, label, paymentReference }) => ({ id, label, paymentReference })),
  'POST Forus/ValidatePaymentReference': validate,
};

import type { BackOffice } from '../backOffice';
import { payOnPhone } from '../phonePayments';

/** The company's own type for what guests pay on their phones. */
const BY_PHONE = 102;
const SECOND = 1000;

/** Guests may pay on their phones: each code that a till shows is paid some seconds later. */
export function letGuestsPayByPhone(office: Pick<BackOffice, 'tables' | 'tell'>, takes = 8 * SECOND): void {
  const { tables } = office;
  const type = { paymentTypeId: BY_PHONE, description: 'Phone', paying: true, tip: false };
  tables.put('paymentTypes', BY_PHONE, { ...type, additionalInfo: false, toFiscal: true });
  const path = 'EveryPay/Status';
  tables.put('fixedAnswers', path, { path, data: { isActive: true, paymentTypeId: BY_PHONE } });
  const availability = 'PaymentTypes/Availability';
  const flags = tables.get('fixedAnswers', availability)?.data as object;
  tables.put('fixedAnswers', availability, { path: availability, data: { ...flags, enableCstmPay_102: true } });
  setInterval(() => {
    for (const { id, asked, isPaid } of tables.all('phonePayments')) {
      if (!isPaid && Date.now() - asked >= takes) payOnPhone(office, id, BY_PHONE);
    }
  }, SECOND).unref();
}

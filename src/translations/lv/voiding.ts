/*
 * Latvian texts for voiding an invoice: payments must be cancelled first, and a printed
 * preliminary bill calls for the manager.
 */
import type { FinishedTranslation } from '../key';

export const voiding: FinishedTranslation['voiding'] = {
  voidInvoice: 'Anulēt rēķinu',
  errInvoiceHasPayments: 'Pirms rēķina anulēšanas anulējiet maksājumus',
  errTempBillPrinted: 'Priekšrēķins jau ir izdrukāts. Pasauciet vadītāju, lai anulētu šo rēķinu.',
  confirmVoiding: 'Šis rēķins tiks anulēts. Vai turpināt?',
  voidComment: 'Iemesls',
};

import type { Dictionary } from '../key';
import { auth } from './auth';
import { button } from './button';
import { cashPayment } from './cashPayment';
import { chooseTable } from './chooseTable';
import { countries } from './countries';
import { general } from './general';
import { invoice } from './invoice';
import { invoiceRow } from './invoiceRow';
import { kds } from './kds';
import { openInvoices } from './openInvoices';
import { payment } from './payment';
import { receipts } from './receipts';
import { shifts } from './shifts';

/** What is missing here is shown in English. */
export const ru: Dictionary = {
  labels: {
    ...general,
    auth,
    button,
    cashPayment,
    chooseTable,
    countries,
    invoice,
    invoiceRow,
    kds,
    openInvoices,
    payment,
    receipts,
    shifts,
  },
};

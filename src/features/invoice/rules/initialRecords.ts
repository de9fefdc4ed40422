import { DEFAULT_ROW_EDITABLE_DISCOUNT_VALUE } from '@/core/constants/codes';
import { actionTime } from '@/core/utils/timeStamps';
import type { Invoice, InvoiceRow } from '../types';
import { newInvoiceMarks, newRowMarks } from './marks';

/** An empty bill of this moment. */
export const initialInvoice = (): Invoice => ({
  invoiceSum: 0,
  tableId: '',
  feature: '',
  paid: 0,
  currency: 'EUR',
  opened: null,
  closed: null,
  currentlyOpenedInPos: '',
  statistics: {},
  invoiceDineMode: 0,
  payments: [],
  manualDiscounts: [],
  discount1: 0,
  sendToEmail: false,
  clientEmail: '',
  editableDiscountValue: null,
  invoiceNo: 0,
  clientCardId: null,
  transferClientId: null,
  clientName: '',
  vxUserId: 0,
  creatorId: 0,
  canceled: false,
  clientCount: 1,
  shift: 0,
  posShift: 0,
  referenceNo: '',
  invoiceLockMode: 0,
  lastUpdateTime: actionTime(),
  isShared: null,
  customInfo1: '',
  customInfo2: '',
  own: newInvoiceMarks(),
});

/** An empty row of this moment. */
export function initialRow(): InvoiceRow {
  const now = actionTime();
  return {
    productId: 0,
    quantity: 0,
    discountPrice: 0,
    plannedPrice: 0,
    clientId: 1,
    specialWish: null,
    mealCourse: 1,
    vat: 0,
    toLogicPrinter: 0,
    rowId: 0,
    invoiceNo: 0,
    rowStatus: 0,
    addedTime: now,
    lastUpdateTime: now,
    discountEnabled: true,
    bonus: 0,
    bonusDiscount: 0,
    voucherNo: '',
    modifiers: [],
    editableDiscountValue: DEFAULT_ROW_EDITABLE_DISCOUNT_VALUE,
    vxUserId: 0,
    priceClass: 0,
    own: newRowMarks(),
  };
}

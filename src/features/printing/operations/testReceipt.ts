import { PaymentTypeId } from '@/core/constants/enums';
import type { ThunkAction } from '@/core/store/thunk';
import type { Device } from '@/features/devices/types';
import { initialInvoice, initialRow } from '@/features/invoice/rules/initialRecords';
import type { Invoice, InvoiceRow } from '@/features/invoice/types';
import { translate } from '@/translations/translate';
import { MOCK_TEST_COMMAND } from '../layout/tokens';
import { invoiceLayoutOf, tokensOf } from '../receipt/layouts';
import type { ReceiptLayout } from '../types';
import { printReceipt } from './printReceipt';
import { printed } from './slip';

const INVOICE_NO = 1000091;
const TIME = '2026-05-12T10:00:00';

/** A bill that nobody has: it is never stored, and nobody is asked to pay it. */
const testInvoice = (): Invoice => ({
  ...initialInvoice(),
  invoiceNo: INVOICE_NO,
  invoiceSum: 10.5,
  paid: 2.5,
  tableId: '1',
  feature: 'test',
  opened: '2026-01-01',
  lastUpdateTime: TIME,
  payments: [
    {
      rowId: 1,
      invoiceNo: INVOICE_NO,
      paymentType: PaymentTypeId.cash,
      paymentSum: 2.5,
      cashIn: 2.5,
      cashOut: 0,
      vxUserId: 1,
      posId: 1,
      additionalInfo: '',
      invoiceRowsCount: 3,
      clientCardId: null,
      clientName: '',
      card: '',
      cardName: '',
      transferClientId: null,
      paymentTypeDto: { paying: true, tip: false },
      paymentTime: TIME,
    },
  ],
});

const testRow = (productId: number): InvoiceRow => ({
  ...initialRow(),
  productId,
  productName: `${printed('labels.productName')} 1`,
  quantity: 1,
  plannedPrice: 10,
  discountPrice: 10,
  vat: 22,
  rowId: 1,
  invoiceNo: INVOICE_NO,
  toLogicPrinter: 1,
  vxUserId: 1,
  priceClass: 1,
  addedTime: TIME,
  lastUpdateTime: TIME,
});

/** The mark tells the print queue that somebody stands and waits: it comes out now or not at all. */
const asTest = (layout: ReceiptLayout): ReceiptLayout => ({
  ...layout,
  receiptRows: Object.fromEntries([MOCK_TEST_COMMAND, ...tokensOf(layout)].entries()),
});

/** Prints a receipt as guests will get it, on a printer that needn't be saved yet. */
export const printTestReceipt =
  (device: Device): ThunkAction<Promise<void>> =>
  async (dispatch, getState) => {
    // Printers are set up before there is anything to sell, too.
    const [productId = 0] = Object.keys(getState().products.products);
    await dispatch(
      printReceipt(testInvoice(), [testRow(Number(productId))], {
        layout: asTest(invoiceLayoutOf(getState())),
        isTempBill: true,
        targetReceiptPrinter: device,
        name: translate('labels.receipts.testReceipt'),
      }),
    );
  };

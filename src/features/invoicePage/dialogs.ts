import type { ComponentType } from 'react';
import type { LaterCode } from '@/core/utils/laterCode';
import { laterCode } from '@/core/utils/laterCode';
import { ActionButtonId } from '@/features/functionPanel/rules/buttons';
import type { PageSetters } from './page/setters';
import type { DialogName, InvoiceDialogs, PageOperations } from './types';

/** Every dialog gets these, with all that the page can do; it takes what it needs. */
interface Surroundings extends PageOperations, PageSetters {
  invoiceNo: number;
  onClose: () => void;
}

interface InvoiceDialog<Told> {
  /** There while it is open, so it begins afresh each time. */
  content: LaterCode<ComponentType<Surroundings & Told>>;
  /** The bill's function that opens it. The button shows by itself. */
  button?: number;
  /** What is scanned meanwhile is sold on the bill; else it would land on the wrong product, or on a bill that is ending. */
  takesScans?: boolean;
  /** It reads them itself. */
  readsScans?: boolean;
  /** It changes what the guest has to pay: it goes when the guest begins to pay elsewhere. */
  endsWithLock?: boolean;
}

/** All that opens over the page of a bill. */
export const invoiceDialogs: { readonly [Name in DialogName]: InvoiceDialog<InvoiceDialogs[Name]> } = {
  payment: {
    content: laterCode(async () => (await import('@/features/payment/PaymentModal')).PaymentModal),
    button: ActionButtonId.PaymentCancellation,
    takesScans: true,
  },
  paymentComplete: {
    content: laterCode(async () => (await import('@/features/payment/closing/InvoiceCloseModal')).InvoiceCloseModal),
  },
  voidInvoice: {
    content: laterCode(async () => (await import('./leaving/InvoiceVoidModal')).InvoiceVoidModal),
    button: ActionButtonId.VoidInvoice,
    endsWithLock: true,
  },
  superUserLogin: {
    content: laterCode(async () => (await import('@/features/waiter/SuperUserLoginModal')).SuperUserLoginModal),
    button: ActionButtonId.SuperUser,
    takesScans: true,
  },
  editTable: {
    content: laterCode(async () => (await import('./leaving/tableChoice')).EditTableModal),
    button: ActionButtonId.EditTable,
    takesScans: true,
  },
  newInvoiceTable: {
    content: laterCode(async () => (await import('./leaving/tableChoice')).NewInvoiceTableModal),
  },
  chooseNextInvoice: {
    content: laterCode(async () => (await import('./leaving/ChooseInvoiceToOpenModal')).ChooseInvoiceToOpenModal),
  },
  openingQuestions: {
    content: laterCode(
      async () => (await import('@/features/billing/questions/InvoiceInitialConfigModal')).InvoiceInitialConfigModal,
    ),
  },
  invoiceFeature: {
    content: laterCode(
      async () => (await import('@/features/billing/questions/InvoiceFeatureDialog')).InvoiceFeatureDialog,
    ),
    button: ActionButtonId.InvoiceFeature,
  },
  statistics: {
    content: laterCode(
      async () => (await import('@/features/billing/questions/InvoiceStatisticsModal')).InvoiceStatisticsModal,
    ),
    button: ActionButtonId.EditStatistics,
  },
  discounts: {
    content: laterCode(async () => (await import('./discounts/DiscountsModal')).DiscountsModal),
    button: ActionButtonId.Discounts,
    endsWithLock: true,
  },
  splitInvoice: {
    content: laterCode(async () => (await import('./splitting/InvoiceSplitModal')).InvoiceSplitModal),
    button: ActionButtonId.SplitInvoice,
    endsWithLock: true,
  },
  mealCourseOut: {
    content: laterCode(async () => (await import('@/features/tables/courses/MealCourseOutModal')).MealCourseOutModal),
    button: ActionButtonId.MealCourseOut,
  },
  tempBill: {
    content: laterCode(async () => (await import('./tempBills/TempBillModal')).TempBillModal),
  },
  discountCodes: {
    content: laterCode(async () => (await import('./discounts/DiscountCodesModal')).DiscountCodesModal),
    button: ActionButtonId.DiscountCodes,
    readsScans: true,
    endsWithLock: true,
  },
  priceClass: {
    content: laterCode(async () => (await import('./prices/ManualPriceClassModal')).ManualPriceClassModal),
    button: ActionButtonId.PriceClasses,
    endsWithLock: true,
  },
  serviceCharge: {
    content: laterCode(async () => (await import('./prices/AlterServiceChargeModal')).AlterServiceChargeModal),
    button: ActionButtonId.AlterServiceCharge,
    endsWithLock: true,
  },
  qrCode: {
    content: laterCode(async () => (await import('./InvoiceQrCodeModal')).InvoiceQrCodeModal),
    button: ActionButtonId.InvoiceQrCode,
    takesScans: true,
  },
  giftCard: {
    content: laterCode(async () => (await import('./giftCards/GiftCardOptions')).GiftCardOptions),
    button: ActionButtonId.GiftCard,
    readsScans: true,
    endsWithLock: true,
  },
  clients: {
    content: laterCode(async () => (await import('./clients/BillClientDialogs')).BillClientScreen),
    button: ActionButtonId.InvoiceClients,
    readsScans: true,
  },
  newPrivateClient: {
    content: laterCode(async () => (await import('./clients/NewClientDialogs')).NewPrivateClient),
    button: ActionButtonId.AddClientCard,
    readsScans: true,
  },
  newBusinessClient: {
    content: laterCode(async () => (await import('./clients/NewClientDialogs')).NewBusinessClient),
    button: ActionButtonId.AddBusinessClient,
    readsScans: true,
  },
  readClientCard: {
    content: laterCode(async () => (await import('./clients/BillClientDialogs')).ReadBillClient),
    button: ActionButtonId.ReadCard,
    readsScans: true,
  },
  unknownClientCard: {
    content: laterCode(async () => (await import('./clients/BillClientDialogs')).UnknownBillClient),
  },
  partnerApp: {
    content: laterCode(async () => (await import('@/features/crm/partnerApp/ForusAppCrmModal')).ForusAppCrmModal),
    button: ActionButtonId.ForusApp,
    readsScans: true,
    endsWithLock: true,
  },
  productExtraInfo: {
    content: laterCode(async () => (await import('./adding/ProductMissingInfoModal')).ProductMissingInfoModal),
    endsWithLock: true,
  },
  productNotFound: {
    content: laterCode(async () => (await import('./scanning/ProductNotFoundModal')).ProductNotFoundModal),
  },
};

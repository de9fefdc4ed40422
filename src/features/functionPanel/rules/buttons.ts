import {
  EditTableIcon,
  InvoiceClientsIcon,
  InvoiceFeatureIcon,
  MealCourseOutIcon,
  OpenCashDrawerIcon,
  SuperUserIcon,
} from '@/components/art/functionIcons';
import { PaymentTypeId } from '@/core/constants/enums';
import type { ButtonDescription } from '../types';

/** The numbers by which the back office puts functions onto its keyboards. */
export const ActionButtonId = {
  NewBill: 1,
  TempBill: 2,
  InvoiceFeature: 3,
  EditTable: 4,
  SendInvoice: 5,
  Discounts: 6,
  SplitInvoice: 7,
  VoidInvoice: 8,
  InvoiceClients: 9,
  PaymentCancellation: 10,
  ReadCard: 11,
  SuperUser: 12,
  OpenCashDrawer: 13,
  Voucher: 14,
  MealCourseOut: 15,
  GiftCard: 16,
  PriceClasses: 17,
  DiscountCodes: 18,
  InvoiceQrCode: 19,
  AddClientCard: 20,
  EditStatistics: 21,
  AlterServiceCharge: 22,
  ForusApp: 23,
  LogOut: 24,
  ScanClientCardCamera: 25,
  AddBusinessClient: 39,
  CashPayment: 89,
  CardPayment: 90,
  EmvTip: 91,
  FakeEmv: 92,
  CustomPayment: 93,
  BankTransfer: 94,
  HotelPay: 95,
} as const;

const Id = ActionButtonId;

/** The functions of a bill. The drawer shows them in this order. */
export const INVOICE_FUNCTION_BUTTONS: Readonly<Record<number, ButtonDescription>> = {
  [Id.NewBill]: { translation: 'labels.newBill', posIcon: 'add' },
  [Id.TempBill]: { translation: 'labels.tempBill', posIcon: 'Ionicons/receipt-outline', right: 'TempBill' },
  [Id.InvoiceFeature]: {
    translation: 'labels.invoiceFeature',
    customIconComponent: InvoiceFeatureIcon,
    right: 'InvoiceFeature',
  },
  [Id.EditTable]: { translation: 'labels.editTable', customIconComponent: EditTableIcon, isFooterButton: true },
  [Id.SendInvoice]: { translation: 'labels.sendInvoice', posIcon: 'kitchen' },
  [Id.Discounts]: {
    translation: 'labels.discounts.title',
    posIcon: 'MaterialCommunityIcons/percent-outline',
    right: 'Discount',
  },
  [Id.SplitInvoice]: {
    translation: 'labels.splitInvoice.splitInvoice',
    posIcon: 'call-split',
    right: 'SplitInvoice',
  },
  [Id.VoidInvoice]: {
    translation: 'labels.voiding.voidInvoice',
    posIcon: 'highlight-off',
    isFooterButton: true,
    isDangerousAction: true,
    right: 198,
  },
  [Id.InvoiceClients]: {
    translation: 'labels.invoice.clients',
    customIconComponent: InvoiceClientsIcon,
    isFooterButton: true,
  },
  [Id.PaymentCancellation]: { translation: 'labels.paymentCancellation.cardTitle', posIcon: 'backspace' },
  [Id.ReadCard]: { translation: 'labels.clients.readIdCard', posIcon: 'card-membership', hideFromDrawer: true },
  [Id.SuperUser]: { translation: 'labels.waiter.superuser', customIconComponent: SuperUserIcon, isFooterButton: true },
  [Id.OpenCashDrawer]: {
    translation: 'labels.openCashDrawer',
    customIconComponent: OpenCashDrawerIcon,
    isFooterButton: true,
  },
  [Id.MealCourseOut]: { translation: 'labels.mealCourseOut.title', customIconComponent: MealCourseOutIcon },
  [Id.GiftCard]: { translation: 'labels.giftCard', posIcon: 'card-giftcard' },
  [Id.PriceClasses]: {
    translation: 'labels.priceClasses',
    posIcon: 'Ionicons/receipt-outline',
    isFooterButton: true,
    right: 'PricelistChange',
  },
  [Id.DiscountCodes]: {
    translation: 'labels.discounts.discountCodes',
    posIcon: 'MaterialCommunityIcons/ticket-confirmation-outline',
  },
  [Id.InvoiceQrCode]: { translation: 'labels.invoice.invoiceQrCode', posIcon: 'qr-code-2' },
  [Id.AddClientCard]: {
    translation: 'labels.clients.clientCardTitle',
    posIcon: 'person-add',
    hideFromDrawer: true,
    right: 'AddOrChangeClient',
  },
  [Id.EditStatistics]: {
    translation: 'labels.statistics.editStatistics',
    posIcon: 'query-stats',
    isFooterButton: true,
  },
  [Id.AlterServiceCharge]: {
    translation: 'labels.invoice.alterServiceCharge',
    posIcon: 'MaterialCommunityIcons/account-cash-outline',
  },
  [Id.ForusApp]: { customIcon: 'ForusApp', name: 'labels.clients.forusAppCrmModalTitle' },
  [Id.LogOut]: { translation: 'labels.logOut', posIcon: 'logout', hideFromDrawer: true },
  [Id.ScanClientCardCamera]: {
    translation: 'labels.clients.scanClientCardWithCamera',
    posIcon: 'qr-code-scanner',
    hideFromDrawer: true,
  },
  [Id.AddBusinessClient]: {
    translation: 'labels.clients.businessClient',
    posIcon: 'domain-add',
    hideFromDrawer: true,
    right: 'AddOrChangeClient',
  },
  [Id.CashPayment]: {
    translation: 'labels.cashPayment.titleShort',
    posIcon: 'euro-symbol',
    paymentType: PaymentTypeId.cash,
  },
  [Id.CardPayment]: {
    translation: 'labels.terminalPayment.title',
    posIcon: 'credit-card',
    paymentType: PaymentTypeId.emv,
  },
  [Id.EmvTip]: { paymentType: PaymentTypeId.emvTip, usePaymentDescription: true },
  [Id.FakeEmv]: { translation: 'labels.fakeEmv.title', posIcon: 'credit-card', paymentType: PaymentTypeId.fakeEmv },
  [Id.CustomPayment]: { paymentType: PaymentTypeId.customPayment, usePaymentDescription: true },
  [Id.BankTransfer]: { paymentType: PaymentTypeId.bankTransfer, usePaymentDescription: true },
  [Id.HotelPay]: { translation: 'labels.hotelPay.title', paymentType: PaymentTypeId.hotelPay },
};

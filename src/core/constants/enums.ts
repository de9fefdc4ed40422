/** The coded values that the back office and the devices send and expect; never renumber them. */

export const PaymentTypeId = {
  cash: 1,
  emv: 2,
  emvTip: 3,
  fakeEmv: 4,
  customPayment: 5,
  bankTransfer: 6,
  hotelPay: 7,
  discountPayCard: 8,
  creditCard: 9,
  bonusPayment: 10,
  bankTransaction: 11,
  paidInWeb: 12,
  tapToPay: 982,
} as const;

export const ProductTypeId = {
  NormalProduct: 0,
  Ticket: 1,
  Comissional: 2,
  NoPrint: 3,
  GateTicket: 4,
  Tare: 5,
  TimeProduct: 6,
  GiftCard: 7,
  ServiceProduct: 8,
  Sport: 9,
  VisitProduct: 10,
  HousingRoom: 11,
  VariableProduct: 12,
} as const;

export const KeyboardButtonKind = { product: 1, group: 2, emptyButton: 8, function: 9, subPanel: 10 } as const;

export const KeyboardLayoutType = { ProductPanel: 1, FunctionPanel: 2, SubPanel: 3 } as const;

/** A free note to the kitchen, or an extra with a price. */
export const ModifierType = { note: 0, extras: 1 } as const;

export const OrderDeliveryType = { TakeAway: 1, Delivery: 2, FromTable: 3, SelfDelivery: 4 } as const;

/** Now, or at a set time. */
export const OrderDispatchType = { regular: 0, scheduled: 1 } as const;

/** A bill's dine mode may also be one that the back office has made. */
export const PredefinedDineModeId = { dineIn: 0, takeAway: 1, delivery: 2, fromTable: 3 } as const;

/** What a dine mode comes down to; one that says nothing counts as eating in. */
export const OrderType = { DineIn: 0, TakeAway: 1, Delivery: 2 } as const;

export const ClientGender = { unknown: 0, male: 1, female: 2 } as const;

export const ClientCardUseType = {
  SportClubCard: 5,
  DiscountCard: 6,
  DiscountPayCard: 7,
  BonusCard: 8,
  CreditCard: 9,
} as const;

export const SearchClientType = { all: 0, private: 1, business: 2 } as const;

/** The date of a sale order that a period applies to. */
export const SaleOrderPeriodType = { byDocDate: 1, byDeliveryDate: 2 } as const;

export const InvPageLayout = { equalSizes: 0, buttonsExpanded: 1, rowsExpanded: 2 } as const;

export const GraphicalFloorPlanObject = { TableRectangle: 1, TableRound: 2, Rectangle: 3, Round: 5 } as const;

export const PosType = { VX4000: 0, VX4000Tablet: 1, VX5: 2, VX5_CALL_CENTER: 3, VX_RETAIL: 4 } as const;

export const ServiceCardUse = {
  NoServiceCardAction: 0,
  ServiceCardBuy: 1,
  TimeServiceCardUse: 2,
  RepeatServiceCardUse: 3,
} as const;

export const DevicePort = {
  BT: 'BT',
  DRV: 'DRV',
  KBD: 'KBD',
  SDK: 'SDK',
  TCP: 'TCP',
  COM: 'COM',
  USB: 'USB',
} as const;

export const BTDeviceType = { General: 'GENERAL', Epson: 'EPSON' } as const;

export const PrintCodePage = {
  Baltic_WPC1257: 'Baltic_WPC1257',
  Cyrillic_PC866: 'Cyrillic_PC866',
  Arabic_WPC1256B: 'Arabic_WPC1256B',
  Arabic_WPC1256: 'Arabic_WPC1256',
  cp437: 'cp437',
} as const;

export const IngenicoCardAction = { magnetic: '1', chip: '3' } as const;

export const ShiftReportType = {
  salesReport: 'salesReport',
  paymentReport: 'paymentReport',
  posSalesReport: 'posSalesReport',
  posPaymentReport: 'posPaymentReport',
} as const;

export const ShiftSearchType = { all: 'All', userShift: 'UserShift', posShift: 'PosShift' } as const;

export const ZatcaStatus = { notOnboarded: 'not_onboarded', onboarded: 'onboarded', expired: 'expired' } as const;

export const DiscountType = {
  BY_TIME: 1,
  BY_QUANTITY: 2,
  BY_SUM: 3,
  BY_QUANTITY_OVER_PRODUCTS: 4,
  MANUAL: 5,
  BY_SUM_OVER_PRODUCTS: 6,
} as const;

export const DiscountKind = {
  PERCENT: 1,
  FROM_PRICE_CLASS: 2,
  FIXED_AMOUNT_FROM_ROW_PRICE: 3,
  NEW_PRICE: 4,
  FIXED_AMOUNT_FROM_INVOICE: 5,
  PERCENT_UP_TO: 7,
  NEW_MANUAL_PRICE: 8,
  AMOUNT_UP_TO: 9,
} as const;

export const DiscountRelationType = {
  FOR_ALL_PRODUCTS_IN_ALL_SALEPOINTS: 0,
  FOR_ALL_PRODUCTS_IN_SALEPOINT: 1,
  FOR_SPECIFIC_PRODUCTS: 2,
} as const;

export const DiscountUseType = { DISCOUNT: 1, BONUS: 2 } as const;

export const AdType = { image: 0, video: 2 } as const;

/** How a barcode scan by camera can be shown. */
export const CameraScanMode = { off: 0, popup: 1, onscreen: 2 } as const;

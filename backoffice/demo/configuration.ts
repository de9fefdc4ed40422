/*
 * Supplies the settings of the demo: configuration entries for the whole place and for single
 * tills, modules, payment types, countries, kitchen statuses and answers that are kept whole by
 * path. The function section turns short lists of keyword and value into entries; the shop counter
 * and the terrace then get entries of their own with a cashpointId. Everything is computed once at
 * load and gathered in configurationSeed. Several ids here are also used by the client cards, the
 * card terminal and the cooks, so they must be changed in step.
 */
import { ModuleId } from '@/core/constants/moduleIds';
import type { ConfigEntry } from '../routes/configuration';
import { entryKey, GENERAL, POS } from '../routes/configuration';
import { lunchPoster } from './advertisement';
import { productNamed, SERVICE_PRODUCT } from './catalog';
import { giftCardSeed } from './giftCards';
import { SHOP_COUNTER, TERRACE } from './places';
import type { Seed } from './seed';
import { keyed } from './seed';
import { STAND_ALONE_USER } from './staff';

/**
 * A plain value fills one field of an entry. The object form is for entries that need several
 * fields at once, or a floatValue.
 */
type Value = number | boolean | string | Omit<ConfigEntry, 'section' | 'keyword'>;

/**
 * Makes one entry for each keyword, in the order written. The JavaScript type of the value picks
 * the field: askTableNumber: 1 becomes intValue 1, while enableQDS: true becomes booleanValue
 * true. So 1 and true are not interchangeable in the lists below.
 */
function section(name: string, values: Record<string, Value>): ConfigEntry[] {
  return Object.entries(values).map(([keyword, value]) => {
    const entry = { section: name, keyword };
    // Every plain number lands in intValue, even a fraction. That is why autoLogOff is written as
    // { floatValue: 300 }.
    if (typeof value === 'number') return { ...entry, intValue: value };
    if (typeof value === 'boolean') return { ...entry, booleanValue: value };
    // An object is spread as it is, so defaultPriceList keeps both its intValue 1 and its
    // floatValue 25.5.
    return typeof value === 'string' ? { ...entry, textValue: value } : { ...entry, ...value };
  });
}

/**
 * These entries name no cashpoint; the shop and terrace lists further down repeat the form with a
 * cashpointId. Some keywords stand under both GENERAL and POS and are separate entries, so a
 * change to one does not reach the other. The entry enableFakeEMV has a twin in the fixed answer
 * PaymentTypes/Availability, and plugInCardTerminal switches off both.
 */
const entries = [
  ...section(GENERAL, {
    vx5poswaiter_loglevel: 1,
    askTableNumber: 1,
    enablePOSshift: 1,
    enablePosShiftEndSum: 1,
    enableShiftEndSums: 1,
    enablePOSShiftStartCash: true,
    enableShiftStartCash: 0,
    enableFakeEMV: 1,
    enableClients: 1,
    enableMultipleSides: 1,
    decimalPlacesPrice: 2,
  }),
  ...section(POS, {
    nationalLang: 'ENG',
    currency: 'EUR',
    dayStart: '05:00',
    defaultPriceList: { intValue: 1, floatValue: 25.5 },
    canMakeOpenBills: 1,
    openNewInvoice: 0,
    enablePOSshift: 1,
    enablePOSShiftStartCash: true,
    enableShiftStartCash: 0,
    enableMealCourses: 1,
    useFullProductNames: 1,
    askTableNumber: 1,
    enableClients: 1,
    enableAutoSharedBill: 0,
    disableManagerMode: 0,
    changePriceWithPrGrp: 1,
    printCheck: 1,
    cashPayPrintCount: 1,
    kitchenPrintCount: 1,
    autoSendCodePage: true,
    cashBoxWithCashPay: 1,
    autoLogOff: { floatValue: 300 },
    enableInvoiceToEmail: true,
    enableInvoiceHistoryToEmail: true,
    enableInvoiceToPdf: true,
    useSecondaryMonitor: 1,
    allowPrinterRedirection: true,
    enablePOSPause: true,
    enableShiftEndCash: 1,
    enableShiftEndSums: 1,
    enableWriteOff: true,
    showStoreState: true,
    enableQDS: true,
    enableGiftCards: 1,
    enableServCards: 1,
    useValidationMode: 1,
    enableBarcodeMask: 1,
    enableBarcodeMask0: '23/5/5/3',
    receiptText1: 'Thank you, and see you soon.',
  }),
  ...section('VX4000', {
    standAloneUserID: STAND_ALONE_USER,
    dayStart: '05:00',
    returnGiftProductID: productNamed('Rest of a gift card').productId,
  }),
  ...section('VX4000&&Company', {
    companyName: 'Tern & Thistle Ltd',
    bussinessCode: '1234567-8',
    address: 'Quay Street 7',
    city: 'Seaham Bay',
    zipCode: '00100',
    KMKNR: 'FI12345678',
    www: 'ternandthistle.example',
    phone: '010 555 0100',
    mail: 'hello@ternandthistle.example',
    fax: '',
    county: '',
    edtCountryCode: 'FI',
  }),
  ...section('VX4000&&loyalCustomer', { termsURL: 'ternandthistle.example/terms', mustAcceptTerms: 0 }),
  ...section('VX4000&&Modules&&Delivery', { printReceiptOnConfirm: true }),
  ...section('VX4000&&Modules&&Forus', { paymentReferencePrefix: 'HARBOUR-' }),
  ...section('VX4000&&TransferClients', { enforceClPriceclass: false }),
];

/** Customers of the shop have no table: one sale follows the other. */
const shopEntries = [
  ...section(GENERAL, { askTableNumber: 0 }),
  ...section(POS, { askTableNumber: 0, openNewInvoice: 1 }),
].map((entry) => ({ ...entry, cashpointId: SHOP_COUNTER }));

/** Outside the waiters ask for whom a new bill is, and are paid for serving it. */
const terraceEntries = section(POS, {
  askClientCountBefore: 1,
  askCustomInfo2Before: 1,
  askFeatureBefore: 1,
  serviceTaxProductId: { intValue: SERVICE_PRODUCT, floatValue: 10 },
  showQrJson: { booleanValue: true, textValue: String.raw`invoice\n{Invoice}\ntable\n{tableID}\nsum\n{ToPaySum}` },
}).map((entry) => ({ ...entry, cashpointId: TERRACE }));

/**
 * Both lists are joined in the seed and all their modules get active: true, so moving one from
 * here to the other list changes just its position. To leave a module out, remove it from both.
 */
const ACTIVE = [ModuleId.crm, ModuleId.specialWishes, ModuleId.sideDishes, ModuleId.openInvoices];
const MORE = [
  ModuleId.graphicTableManagement,
  ModuleId.multiPriceList,
  ModuleId.vx5Discounts,
  ModuleId.discountCoupons,
  ModuleId.kds,
  ModuleId.giftCards,
  ModuleId.giftCardsPlus,
  ModuleId.digitalGiftCards,
  ModuleId.sportClub,
  ModuleId.gifto,
  ModuleId.digitalStampCard,
  ModuleId.walletPass,
  ModuleId.forusCRM,
];

/** The payment type of the gift cards that another company has issued. */
const GIFTO = 102;

/**
 * Whole answers stored under their path, where null and false are data like any other.
 * PaymentTypes/Availability has to remain an object, because plugInCardTerminal spreads it and
 * replaces one flag. The ids in ClientCards/CardUseTypes are those that the demo's client cards
 * carry as cardUseType. The paymentTypeId of EveryPay, 12, is the entry "Paid online" below, and
 * Gifto shares its constant with the payment types.
 */
const fixedAnswers: Record<string, unknown> = {
  'Config/DefaultCurrency': { currencyCode: 'EUR', rounding: 0.05 },
  'Config/Statistics': [
    {
      statisticsNumber: 1,
      statisticsName: 'How did you find us?',
      statisticValues: ['Friends', 'Walked by', 'Online'],
    },
    { statisticsNumber: 2, statisticsName: 'Occasion', statisticValues: ['Lunch', 'Dinner', 'Celebration'] },
  ],
  'Config/LanguageCodes': [
    { value: 'ENG', label: 'English' },
    { value: 'FIN', label: 'Suomi' },
    { value: 'EST', label: 'Eesti' },
    { value: 'RUS', label: 'Русский' },
    { value: 'LAV', label: 'Latviešu' },
    { value: 'ARA', label: 'العربية' },
  ],
  'Config/ShouldChangeAutoAcceptWebOrder': false,
  'Config/ClientCardFormConfiguration': { fieldConfig: [] },
  'Config/TransferClientFormConfiguration': { fieldConfig: [] },
  'Config/Integrations': [],
  Bank: [{ bankName: 'Harbour Savings Bank', shortName: 'HSB', iban: 'FI21 1234 5600 0007 85', bic: 'HARBFIHH' }],
  'ClientCards/CardUseTypes': [
    { id: 6, name: 'Discount card' },
    { id: 7, name: 'Discount and payment card' },
    { id: 8, name: 'Bonus card' },
    { id: 9, name: 'Account card' },
  ],
  'ClientCards/DefaultDiscounts': [{ clientCardId: 0, discountId: 6, priority: 2 }],
  'PaymentTypes/Availability': {
    enableFakeEMV: true,
    enableCustomPay: false,
    enableTransactions: true,
    enableHotelPay: false,
    enableDiscountPayCard: true,
    enableCreditCard: true,
    enableBonusPay: true,
    enableCstmPay_101: true,
    CanChangeCashSum: true,
    CanChangeBankSum: true,
  },
  'EveryPay/Status': { isActive: false, paymentTypeId: 12 },
  'Adyen/Config': { account: '', secretExists: false, enableTapToPay: false },
  'Ziina/Status': null,
  'Zatca/Status': {
    moduleActive: false,
    posOnboardingStatus: 'not_onboarded',
    certExpirationUtc: null,
    invoiceClearanceEnabled: true,
  },
  'Forus/Status': true,
  'Gifto/Config': { paymentTypeId: GIFTO },
  UpdateTrack: null,
  'UrbanPiper/StoreStatuses': [],
};

/**
 * Defaults for the list below, spread first so that an entry can override them. The card tip does
 * so: it sets paying to false and tip to true.
 */
const paymentType = { paying: true, additionalInfo: false, toFiscal: true, tip: false };
/**
 * Entries are told apart by paymentTypeId and not by description, since 2 and 4 are both called
 * "Card".
 */
const paymentTypes = [
  { ...paymentType, paymentTypeId: 1, description: 'Cash' },
  { ...paymentType, paymentTypeId: 2, description: 'Card' },
  { ...paymentType, paymentTypeId: 3, description: 'Card tip', paying: false, tip: true },
  { ...paymentType, paymentTypeId: 4, description: 'Card' },
  { ...paymentType, paymentTypeId: 6, description: 'Invoice' },
  { ...paymentType, paymentTypeId: 8, description: 'Discount and payment card' },
  { ...paymentType, paymentTypeId: 9, description: 'Client account' },
  { ...paymentType, paymentTypeId: 10, description: 'Bonus' },
  { ...paymentType, paymentTypeId: 12, description: 'Paid online' },
  { ...paymentType, paymentTypeId: 101, description: 'Lunch voucher' },
  { ...paymentType, paymentTypeId: GIFTO, description: 'Gifto gift card' },
];

/** Each with its number, by which the tills have its name in their own language. */
const COUNTRIES = [
  '233 EE Estonia',
  '246 FI Finland',
  '276 DE Germany',
  '428 LV Latvia',
  '440 LT Lithuania',
  '578 NO Norway',
  '752 SE Sweden',
];

/**
 * Collects the lists as tables of key and row. The gift card tables are spread in the middle, so a
 * table of the same name written after them would replace theirs. The order of the kitchen
 * statuses matters: the position is the statusGroup and one more is the statusId, which makes New
 * 1, In the making 3 and Ready 6. The demo's cooks use exactly these three numbers, so a new
 * status belongs at the end.
 */
export const configurationSeed: Seed = {
  configuration: keyed([...entries, ...shopEntries, ...terraceEntries], entryKey),
  modules: keyed(
    [...ACTIVE, ...MORE].map((moduleId) => ({ moduleId, active: true })),
    ({ moduleId }) => moduleId,
  ),
  countries: keyed(
    COUNTRIES.map((text, index) => {
      // The text splits at each space and three parts are used, so a name of two words would lose
      // its second.
      const [number, countryCode = '', name = ''] = text.split(' ');
      // The id is the place in the list, not the country's number: "246 FI Finland" stands second
      // and gets id 2 with countryCodeNum 246.
      return { id: index + 1, countryCode, countryCodeNum: Number(number), name, label: name };
    }),
    ({ id }) => id,
  ),
  files: [],
  advertisements: keyed([lunchPoster], ({ relation }) => relation),
  fixedAnswers: keyed(
    Object.entries(fixedAnswers).map(([path, data]) => ({ path, data })),
    ({ path }) => path,
  ),
  paymentTypes: keyed(paymentTypes, ({ paymentTypeId }) => paymentTypeId),
  hotels: [],
  ...giftCardSeed,
  kitchenStatuses: keyed(
    ['New', 'Cancelled', 'In the making', 'On hold', 'Refused', 'Ready', 'Handed over'].map(
      (statusName, statusGroup) => ({
        statusId: statusGroup + 1,
        statusGroup,
        statusName,
      }),
    ),
    ({ statusId }) => statusId,
  ),
};

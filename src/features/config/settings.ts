import { emptyObj } from '@/core/constants/empty';
import type { RootState } from '@/core/store/state';
import type { ConfigState, PosConfigEntry } from './types';

type Read<Value> = (entry: PosConfigEntry) => Value;

const isTrue: Read<boolean> = ({ booleanValue }) => booleanValue === true;
const isTrueByDefault: Read<boolean> = ({ booleanValue }) => booleanValue !== false;
/** Once the entry is there it decides, also without a value. */
const isTrueOnceSet: Read<boolean | undefined> = (entry) => (entry === emptyObj ? undefined : isTrue(entry));
const flagIfSet: Read<boolean | undefined> = ({ booleanValue }) => booleanValue ?? undefined;

const isOne: Read<boolean> = ({ intValue }) => intValue === 1;
const isNotZero: Read<boolean> = ({ intValue }) => !!intValue;
const isNotZeroByDefault: Read<boolean> = ({ intValue }) => intValue !== 0;

const number =
  (usual: number): Read<number> =>
  ({ intValue }) =>
    intValue ?? usual;
const numberAboveZero =
  (usual: number): Read<number> =>
  ({ intValue }) =>
    intValue || usual;
const numberIfSet: Read<number | undefined> = ({ intValue }) => intValue ?? undefined;
const decimal =
  (usual: number): Read<number> =>
  ({ floatValue }) =>
    floatValue ?? usual;
const decimalIfSet: Read<number | undefined> = ({ floatValue }) => floatValue ?? undefined;

const text =
  (usual = ''): Read<string> =>
  ({ textValue }) =>
    textValue?.trim() ? textValue : usual;

/** Asked for all the same, though this till has no use for it. */
const unread: Read<undefined> = () => undefined;

/** Several things stand in one entry. Always the same record, as long as the entry is the same. */
function together<Values extends object>(reads: { [Name in keyof Values]: Read<Values[Name]> }): Read<Values> {
  const known = new WeakMap<PosConfigEntry, Values>();
  return (entry) => {
    const values =
      known.get(entry) ??
      (Object.fromEntries(Object.entries<Read<unknown>>(reads).map(([name, read]) => [name, read(entry)])) as Values);
    known.set(entry, values);
    return values;
  };
}

/** What the shop has set for its tills, in the spelling and the order in which they ask the back office for it. */
const posSettings = {
  currency: unread,
  nationalLang: text(),
  dayStart: unread,
  enableAutoSharedBill: isNotZero,
  defaultPriceList: together({ priceClass: numberIfSet, vat: decimalIfSet }),
  enableMealCourses: unread,
  maxClientsOnInvoice: unread,
  askClientCount: isOne,
  askClientCountBefore: isOne,
  askCustomInfo1: isOne,
  askCustomInfo1Before: isOne,
  askCustomInfo2: isOne,
  askCustomInfo2Before: isOne,
  vx5PosWaiterLogLevel: unread,
  askTableNumber: isOne,
  vx5TakeAway: isTrue,
  emvUseIngenicoPrint: unread,
  emvXmlBeforeCard: unread,
  canMakeOpenBills: isNotZero,
  openNewInvoice: isNotZero,
  printCheck: together({ mode: number(0), threshold: decimal(300) }),
  enableClientCode: isNotZeroByDefault,
  canChangeSplitInv: isNotZero,
  autoSendCodePage: isTrue,
  cashBoxWithCardPay: isNotZero,
  cashBoxWithCashPay: isNotZeroByDefault,
  enableInvoiceToEmail: isTrue,
  waiterMode: isTrue,
  bankPayPrintCount: numberIfSet,
  clPrintCount: numberIfSet,
  transPrintCount: numberIfSet,
  hotelPrintCount: numberIfSet,
  customPrintCount: numberIfSet,
  cashInOutChecks: number(1),
  cashPayPrintCount: numberIfSet,
  emvPrintClientReceipt: unread,
  fiscalChd: unread,
  enableServCards: isNotZero,
  enableGiftCards: isNotZero,
  kitchenPrintCount: number(1),
  askFeature: isNotZero,
  askFeatureBefore: isNotZero,
  enableKds: unread,
  onlySendToKds: isNotZero,
  emvLoyaltyCardCheck: isTrue,
  allUserModifyKds: isNotZero,
  enableWebOrders: isTrueByDefault,
  useValidationMode: number(0),
  voucherPrefix: text(),
  printMealCourseFromOtherPrinter: isTrueByDefault,
  useSecondaryMonitor: isNotZero,
  secMonReceiptLeft: numberAboveZero(16),
  secMonReceiptTop: numberAboveZero(6),
  secMonReceiptWidth: numberAboveZero(50),
  secMonFont: together({ size: numberAboveZero(16), isBold: ({ floatValue }) => !!floatValue }),
  secMonReceiptOnFlash: isNotZero,
  secMonBackColor: text(),
  enableInvoiceHistoryToEmail: isTrue,
  showStoreState: isTrue,
  strtPosSftPrevEndSum: isTrue,
  requireExactPosShiftEndCash: isTrue,
  showSaleOrdersInNav: unread,
  autoAcceptWebOrder: number(0),
  customApi: unread,
  enableInvoiceToPdf: isTrue,
  autoLogOff: together({ isOn: isOne, seconds: ({ floatValue }) => floatValue || 30 }),
  pushyActive: isTrue,
  askDineMode: isNotZero,
  askDineModeBefore: isOne,
  autoRefreshData: together({ isOn: isTrue, hours: numberAboveZero(24) }),
  useQueueNumbers: together({ isOn: isTrue, prefix: text(), first: number(1) }),
  changePriceWithPrGrp: isOne,
  standAloneMode: unread,
  selfServIncDecBtn: unread,
  selfServDelBtn: unread,
  canOpenDrawer: unread,
  useFullProductNames: isNotZero,
  serviceTaxProductId: together({ productId: numberIfSet, tax: decimalIfSet }),
  requireTableNo: unread,
  askCancelReason: isNotZero,
  askKitchenRowDeleteReason: isTrue,
  featureMandatory: together({ isOn: isTrue, minLength: number(0) }),
  showQrJson: together({ isOn: isTrue, definition: text() }),
  boardingPassToFeature: isTrue,
  askFeatureBeforePayment: isNotZero,
  askSalesPersonOnClose: isTrue,
  enableEmvTip: isTrue,
  handleTimeoutAsFailure: isTrue,
  allowPrinterRedirection: isTrue,
  showPrinterRedirectionNotification: isTrue,
  webOrderNotificationInterval: number(0),
  webOrderNotificationSound: flagIfSet,
  askConfirmationBeforeTempBill: together({ isOn: isTrue, question: text() }),
  keepDeviceAwake: number(1),
  enableLVFiscal: isTrue,
  disableManagerMode: isNotZeroByDefault,
  noPosShiftEndOpenInv: number(0),
  enableClients: isNotZero,
  allowBonusPointsAndDiscount: isTrueByDefault,
  enablePOSshift: isOne,
  enablePOSShiftStartCash: isTrue,
  enableShiftStartCash: isOne,
  enableShiftEndCash: isNotZero,
  enableShiftEndSums: isNotZero,
  compactMode: isTrue,
  autoCloseWebOrders: isTrue,
  disableUpdateNotification: isTrue,
  webOrdersShowFinishedOrders: flagIfSet,
  webOrdersSortingBasis: numberIfSet,
  webOrdersShowSalepointName: flagIfSet,
  webOrdersPaidInvoiceCloseTrigger: numberIfSet,
  webOrderPrintOnConfirm: isTrueOnceSet,
  hideSecMonWatermark: isTrue,
  enableQDS: isTrue,
  enablePOSPause: isTrue,
  enableWriteOff: isTrue,
  orderThresholdMin: number(10),
  EMV_PrintMerchantReceipt: isNotZero,
  receiptText1: text(),
  receiptText2: text(),
  enableHotellinx: isOne,
  hotellinxHost: text('127.0.0.1'),
  hotellinxPort: numberAboveZero(3331),
  hotellPosId: text('Tarquel kassad'),
  hotellRestaurantId: text('0001'),
  hotellReceiverId: text('0000'),
  useHotellinxCode: ({ intValue }: PosConfigEntry) => (intValue ?? 1) === 1,
  hotellInvoiceAsTransactionId: isTrue,
  useHotellinxCloud: isOne,
  clientUseBanHours: number(0),
  enableBarcodeMask: isOne,
  enableBarcodeMask0: text(),
  enableBarcodeMask1: text(),
  enableBarcodeMask2: text(),
  enableBarcodeMask3: text(),
  enableBarcodeMask4: text(),
  enableBarcodeMask5: text(),
  enableBarcodeMask6: text(),
  enableBarcodeMask7: text(),
  enableBarcodeMask8: text(),
  enableBarcodeMask9: text(),
};

/** What stands elsewhere in the configuration. */
const otherSettings = {
  config: {
    vx5poswaiter_loglevel: numberIfSet,
    enableFakeEMV: isNotZero,
    enablePosShiftEndSum: isOne,
    useOldPrinterDriver: isTrue,
  },
  posConfig: { EMV_USEINGENICOPRINT: isTrue, EMV_PRINTCLIENTRECEIPT: numberIfSet, EMV_XMLBEFORECARD: isTrue },
  vx4000Config: { standAloneUserID: numberIfSet, dayStart: text('00:00'), returnProduct: numberIfSet },
  saleOrderConfig: { ChangeRowAfterOrderAccept: isTrue, prePayProduct: numberIfSet },
  deliveryConfig: {
    printReceiptOnConfirm: isTrueByDefault,
    /** How many minutes before its time a pre-order goes to the kitchen; 0 when somebody has to send it. */
    PreorderAcceptTime: ({ booleanValue, intValue }: PosConfigEntry) => (booleanValue && intValue) || 0,
  },
} satisfies { [Section in keyof ConfigState]?: Record<string, Read<unknown>> };

export const POS_CONFIG_KEYWORDS = Object.keys(posSettings);
export type PosConfigKeyword = keyof typeof posSettings;

const { config, posConfig, vx4000Config, saleOrderConfig, deliveryConfig } = otherSettings;
const settings = { ...posSettings, ...config, ...posConfig, ...vx4000Config, ...saleOrderConfig, ...deliveryConfig };

type Settings = typeof settings;
export type SettingKeyword = keyof Settings;
export type SettingValue<Keyword extends SettingKeyword> = ReturnType<Settings[Keyword]>;

const sectionOf = new Map(
  Object.entries(otherSettings).flatMap(([section, reads]) => Object.keys(reads).map((keyword) => [keyword, section])),
) as ReadonlyMap<string, keyof typeof otherSettings>;

const found = new WeakMap<readonly PosConfigEntry[], ReadonlyMap<string, PosConfigEntry>>();

/** The back office spells its keywords now this way, now that. */
function entryIn(list: readonly PosConfigEntry[], keyword: string): PosConfigEntry {
  const entries = found.get(list) ?? new Map(list.map((entry) => [entry.keyword?.toLowerCase() ?? '', entry]));
  found.set(list, entries);
  return entries.get(keyword.toLowerCase()) ?? emptyObj;
}

/** What an entry of that keyword says; without one, what usually holds. */
export const valueOfEntry = <Keyword extends SettingKeyword>(
  keyword: Keyword,
  entry: PosConfigEntry = emptyObj,
): SettingValue<Keyword> => (settings[keyword] as Read<SettingValue<Keyword>>)(entry);

/** The one way to ask what the shop has set: `setting(state, 'waiterMode')`. */
export function setting<Keyword extends SettingKeyword>(
  { config }: Pick<RootState, 'config'>,
  keyword: Keyword,
): SettingValue<Keyword> {
  const section = sectionOf.get(keyword);
  const entry = section ? entryIn(config[section], keyword) : config.posConfigV2[keyword as PosConfigKeyword];
  return valueOfEntry(keyword, entry);
}

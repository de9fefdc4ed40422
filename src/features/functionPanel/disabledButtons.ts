import { CREDIT_BILL } from '@/core/constants/codes';
import { PaymentTypeId } from '@/core/constants/enums';
import { permissions } from '@/core/permissions/permissions';
import { isWeb } from '@/core/platform/platform';
import type { RootState } from '@/core/store/state';
import { roundMoney } from '@/core/utils/numbers';
import { setting } from '@/features/config/settings';
import { isDirty } from '@/features/invoice/rules/mergeInvoices';
import { tempBillPrinted } from '@/features/invoice/rules/rows';
import { isInvoiceLockedForEdit } from '@/features/invoice/rules/tableInvoices';
import { selectInvoice, selectInvoiceRows, selectRowsAsAsked } from '@/features/invoice/selectors';
import type { Invoice, InvoiceRow } from '@/features/invoice/types';
import { selectMayLeaveOpen } from '@/features/openInvoices/selectors';
import { selectTakesPayments } from '@/features/payment/selectors';
import { paymentFacts } from '@/features/paymentTypes/facts';
import { openCharge, wayOfPaying } from '@/features/paymentTypes/waysOfPaying';
import { isOwnPosPaused } from '@/features/posPause/selectors';
import { selectHasRestingTicket } from '@/features/printing/queue/tickets';
import { printAvailable, terminalPrintAvailable } from '@/features/printing/rules/printerChoice';
import { selectRights } from '@/features/waiter/selectors';
import { selectAwaitsAcceptance } from '@/features/webOrders/selectors';
import { ActionButtonId as Id } from './rules/buttons';

interface Bill {
  header: Invoice;
  rows: readonly InvoiceRow[];
}

type Rule = (bill: Bill, state: RootState) => boolean;

const { cash, emv } = PaymentTypeId;

const isEmpty: Rule = ({ rows }) => rows.length === 0;
const isLocked: Rule = ({ header }) => isInvoiceLockedForEdit(header);
/** Nothing more goes onto a bill that its guest is paying, or that has ended at another till. */
const isSumFixed: Rule = (bill, state) => isLocked(bill, state) || bill.header.own.isOverThere;
const isCredit: Rule = ({ header }) => header.invoiceMode === CREDIT_BILL;
const hasClient: Rule = ({ header }) => !!(header.clientCardId || header.transferClientId);
const isOffline: Rule = (_bill, { offline }) => !offline.online;
const anyOf =
  (...rules: Rule[]): Rule =>
  (bill, state) =>
    rules.some((rule) => rule(bill, state));

/** While the bill is on its way, as all through an outage, guests order more: the kitchen hears of that by the next "Send". */
const hasMore: Rule = ({ header, rows }, state) => selectRowsAsAsked(state, header.invoiceNo) !== rows;

const isUnsent: Rule = (bill, state) => {
  const { header, rows } = bill;
  const isOnItsWay = header.own.inQueue || header.own.fetching;
  return isDirty(header) && rows.length > 0 && (!isOnItsWay || hasMore(bill, state));
};

/** Money that a terminal took has to go back by the terminal first. */
const holdsCardMoney: Rule = ({ header }) => {
  const byCard = header.payments.filter(({ paymentType }) => paymentFacts(paymentType).bindsBill);
  const sum = byCard.reduce((total, { paymentSum }) => total + paymentSum, 0);
  return roundMoney(sum) !== 0;
};

const hasOpenCharge: Rule = ({ header }, state) => openCharge(state, header.invoiceNo) !== null;

const isFixedByTempBill: Rule = ({ rows }, state) =>
  tempBillPrinted(rows) && !selectRights(state).BillEditingAfterTempBill;

const cannotScan: Rule = () => isWeb || permissions.getCachedStatus('camera').status === 'unavailable';

const newClient = anyOf(isSumFixed, hasClient, isOffline);

const RULES: Readonly<Record<number, Rule>> = {
  [Id.NewBill]: anyOf(isEmpty, (_bill, state) => isOwnPosPaused(state)),
  [Id.TempBill]: anyOf(isEmpty, (_bill, state) => !printAvailable(state) && !terminalPrintAvailable(state)),
  [Id.SendInvoice]: (bill, state) => !isUnsent(bill, state) && !selectHasRestingTicket(state, bill.header.invoiceNo),
  [Id.Discounts]: isSumFixed,
  [Id.SplitInvoice]: anyOf(isCredit, isSumFixed, isEmpty, hasOpenCharge, ({ header }) => header.payments.length > 0),
  [Id.VoidInvoice]: anyOf(isSumFixed, holdsCardMoney, isFixedByTempBill),
  [Id.InvoiceClients]: anyOf(isCredit, isSumFixed),
  // Money that was taken for one that has ended must still be able to go back.
  [Id.PaymentCancellation]: anyOf(({ header }) => header.payments.length === 0, isOffline, isLocked),
  [Id.ReadCard]: newClient,
  [Id.OpenCashDrawer]: (_bill, state) => !selectRights(state).OpenDrawer,
  [Id.GiftCard]: isSumFixed,
  // The kitchen hears of an order from the web once somebody has accepted it.
  [Id.MealCourseOut]: anyOf(isEmpty, ({ header }, state) => selectAwaitsAcceptance(state, header.invoiceNo)),
  [Id.PriceClasses]: isSumFixed,
  [Id.DiscountCodes]: isSumFixed,
  [Id.AddClientCard]: newClient,
  [Id.AddBusinessClient]: newClient,
  [Id.ScanClientCardCamera]: anyOf(cannotScan, isCredit, newClient),
  [Id.AlterServiceCharge]: isSumFixed,
  [Id.ForusApp]: isSumFixed,
  [Id.LogOut]: (bill, state) => !isEmpty(bill, state) && !selectMayLeaveOpen(state),
};

/** Cards are only pretended to be charged, as in training. */
export const usesFakeEmv = (state: RootState): boolean => setting(state, 'enableFakeEMV');

/** A right to take payments counts only when it is refused outright. */
function isPaymentDisabled(paymentType: number, { header, rows }: Bill, state: RootState): boolean {
  const rights = selectRights(state);
  if (!selectTakesPayments(state)) return true;
  // Nothing has been sold: a payment of nothing would end the bill as a sale.
  if (rows.length === 0 && header.payments.length === 0) return true;
  if (paymentType === cash) return rights.CashPayment === false;
  if (paymentType !== emv) return header.invoiceSum === 0;
  if (rights.EmvBankcardPayment === false) return true;
  return !usesFakeEmv(state) && !!wayOfPaying(state, emv)?.rests?.(state, header);
}

/** Whether a button can't be pressed for the bill on the screen. */
export function isButtonDisabled(
  state: RootState,
  { objectId, paymentType }: { objectId: number; paymentType?: number },
  invoiceNo: number,
): boolean {
  const header = selectInvoice(state, invoiceNo);
  if (!header) return true;
  const bill = { header, rows: selectInvoiceRows(state, invoiceNo) };
  if (paymentType !== undefined) return isPaymentDisabled(paymentType, bill, state);
  return RULES[objectId]?.(bill, state) ?? false;
}

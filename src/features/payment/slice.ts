/*
 * Keeps the state of payments in two halves: root holds the payment under way and the ways to pay,
 * terminal holds what the card terminal reports. Both halves get the same action, so one start,
 * failure or success of a transaction updates them together. The exception is Payment/CONFIRM,
 * which is withheld from root while the terminal still has a status. Settings from the back office
 * live in root beside the payment, and their handlers, apart from a full reload, leave the
 * payment's own fields alone.
 */
import { PaymentTypeId } from '@/core/constants/enums';
import type { AnyAction } from '@/core/store/actions';
import type { Handlers, Reducer } from '@/core/store/reducer';
import { createReducer, withFields } from '@/core/store/reducer';
import { deleteData, mergeUpdatedData } from '@/core/utils/lists';
import { atRest, idleTerminal } from './rules/atRest';
import type { PaymentRootState, PaymentState, TerminalState } from './types';

/**
 * The fields not named here, such as active, error and transactionId, come from atRest. The empty
 * availablePaymentTypes counts as not loaded yet, so no type is held back by a flag until the real
 * ones arrive.
 */
const initialRoot: PaymentRootState = {
  ...atRest,
  paymentType: null,
  paymentTypes: [],
  availablePaymentTypes: {},
  everyPayConfig: { isActive: false, paymentTypeId: PaymentTypeId.paidInWeb },
  roomChargePending: false,
};

/**
 * Handlers for the course of one payment. Confirming and closing both lay atRest over the state,
 * but closing also clears the chosen type.
 */
const progress: Handlers<PaymentRootState> = {
  'Payment/START': (state, { paymentTypeId, invoiceNo }) =>
    withFields(state, {
      paymentType: paymentTypeId,
      active: true,
      completed: false,
      activeInvoiceId: invoiceNo,
      error: null,
    }),
  'Payment/CONFIRM': (state) => withFields(state, atRest),
  'Payment/CLOSE': (state) => withFields(state, { ...atRest, paymentType: null }),
  'Payment/START_EMV_PAYMENT_CANCELLATION': (state) => withFields(state, { error: null }),
  // Sets all it needs by itself, so it also works without a Payment/START before it. The type must
  // be one that runs on a terminal, or selectIsCardUnderWay wouldn't see the payment.
  TERMINAL_TRANSACTION_START: (state, { invoiceNo }) =>
    withFields(state, {
      // Cards that are held to the device itself have a view of their own, which must stay.
      paymentType: state.paymentType === PaymentTypeId.tapToPay ? state.paymentType : PaymentTypeId.emv,
      active: true,
      activeInvoiceId: invoiceNo,
      error: null,
      completed: false,
    }),
  // The type and the invoice stay, so it can still be told which payment the message belongs to.
  TERMINAL_TRANSACTION_FAILED: (state, { message }) =>
    withFields(state, { active: false, error: message, completed: false }),
  TERMINAL_TRANSACTION_SUCCESS: (state) => withFields(state, { active: false, error: null, completed: true }),
  // Outlives the failure or success of the transaction; it is replaced by the next id, or when
  // atRest is laid over the state.
  SET_TRANSACTION_ID: (state, { transactionId }) => withFields(state, { transactionId }),
  'Payment/SET_ROOM_CHARGE_PENDING': (state, { pending }) => withFields(state, { roomChargePending: pending }),
};

const settings: Handlers<PaymentRootState> = {
  'Payment/GET_SUCCESS': (state, { data }) =>
    withFields(state, {
      paymentTypes: mergeUpdatedData(data, state.paymentTypes, 'paymentTypeId', 'paymentTypeId'),
    }),
  'DELETE/PaymentType': (state, { data }) =>
    withFields(state, { paymentTypes: deleteData(state.paymentTypes, data ?? [], 'paymentTypeId') }),
  'Payment/AVAILABLE_PAYMENT_TYPES': (state, { data }) => withFields(state, { availablePaymentTypes: data }),
  'Payment/SET_EVERY_PAY_STATUS': (state, { isActive, paymentTypeId }) =>
    withFields(state, {
      everyPayConfig: { isActive: isActive ?? false, paymentTypeId: paymentTypeId ?? PaymentTypeId.paidInWeb },
    }),
  // Drops a payment under way from root as well, unlike putting data back. The terminal half has
  // no handler for this and stays as it is.
  RELOAD_FULL_DATA: () => initialRoot,
  // A payment that is under way by now goes on.
  'App/PUT_BACK_DATA': (state, { payload: { payment } }) => {
    // The data put back may come without a payment part; then the present settings stay.
    if (!payment) return state;
    const { paymentTypes, availablePaymentTypes, everyPayConfig } = payment.root;
    // Only the three settings are taken over; active, the invoice and the rest come from the
    // present state.
    return { ...state, paymentTypes, availablePaymentTypes, everyPayConfig };
  },
};

/**
 * Payment/START returns to this whole object, while a failure or a cancellation lays only the
 * idleTerminal fields over the state.
 */
const initialTerminal: TerminalState = {
  receipt: '',
  sum: 0,
  ...idleTerminal,
};

/**
 * The two groups share no action name, so neither overrides the other.
 */
const root = createReducer(initialRoot, { ...progress, ...settings });

const terminal = createReducer(initialTerminal, {
  'Payment/START': (_state, { sum }) => ({ ...initialTerminal, sum }),
  'Payment/START_EMV_PAYMENT_CANCELLATION': (state) => withFields(state, idleTerminal),
  TERMINAL_TRANSACTION_START: (state, { sum }) =>
    withFields(state, { sum, status: 'CONNECTING_TO_TERMINAL', pinLength: 0 }),
  TERMINAL_TRANSACTION_FAILED: (state) => withFields(state, idleTerminal),
  // A success without a receipt empties the field, so an earlier receipt can't be taken for this
  // one.
  TERMINAL_TRANSACTION_SUCCESS: (state, { receipt = '' }) => withFields(state, { ...idleTerminal, receipt }),
  // After four digits pinLength is 4; WRONG_PIN sets it to 0 for the next try, any other status
  // leaves it at 4.
  TERMINAL_TRANSACTION_STATUS: (state, { value }) =>
    withFields(state, { status: value, pinLength: value === 'WRONG_PIN' ? 0 : state.pinLength }),
  // Parts left out of the action are emptied, not kept from the message before.
  TERMINAL_TRANSACTION_TYPE: (state, { transaction = '', transactionInfo = {} }) =>
    withFields(state, { transactionType: transaction, transactionInfo }),
  RESET_TERMINAL_TRANSACTION_STATUS: (state) => withFields(state, { status: '' }),
  PIN_INPUT: (state) => withFields(state, { pinLength: state.pinLength + 1 }),
  // Deleting with nothing typed stays at 0.
  PIN_DELETE: (state) => withFields(state, { pinLength: Math.max(0, state.pinLength - 1) }),
  'Invoice/ADD_TO_QUEUE': (state) => withFields(state, { receipt: '' }),
});

const initial: PaymentState = { root: initialRoot, terminal: initialTerminal };

/** A card payment is under way until its terminal has finished, also after its money was booked. */
const isOneOfMore = ({ terminal }: PaymentState, { type }: AnyAction): boolean =>
  type === 'Payment/CONFIRM' && terminal.status !== '';

/**
 * The check reads the terminal as it was before this action. With the status
 * CONNECTING_TO_TERMINAL, a confirmation leaves root untouched and the payment active; with an
 * empty status it puts root to rest.
 */
export const paymentReducer: Reducer<PaymentState> = (state = initial, action) =>
  withFields(state, {
    root: isOneOfMore(state, action) ? state.root : root(state.root, action),
    terminal: terminal(state.terminal, action),
  });

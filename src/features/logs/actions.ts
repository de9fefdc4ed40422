import { PosAction } from '@/core/constants/posActions';
import type { ThunkAction } from '@/core/store/thunk';
import type { InvoicePayment } from '@/features/invoice/types';
import { composeLog } from './rules/composeLog';
import type { DeviceLogEntry, PosLogRecord } from './types';

/** Queues a record of the audit trail; who, where and in which shift are filled in on its way. */
export const addLog =
  (log: PosLogRecord): ThunkAction =>
  (dispatch) => {
    dispatch({ type: 'ADD_LOG', log });
  };

/** Money goes back to a guest's bank card. */
export const addCardPaymentReversalLog = (payment: InvoicePayment): ThunkAction =>
  addLog(
    composeLog(PosAction.cancellationOfBankcardPayment, {
      invoice: payment.invoiceNo,
      actionSum: payment.paymentSum,
      description: `EMV cancellation, Stan ${payment.stan || payment.terminalTransactionId}`,
    }),
  );

export const handleAddLogsBulk = (logs: PosLogRecord[]) => ({ type: 'ADD_LOGS_BULK', logs }) as const;

export const addDeviceLog =
  (log: DeviceLogEntry): ThunkAction =>
  (dispatch) => {
    dispatch({ type: 'DeviceLog/ADD_LOG', log });
  };

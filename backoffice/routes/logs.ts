/*
 * Keeps what cashpoints report: actions, device logs and requested log files, and notes bills to
 * be mailed. Log entries are stored with the cashpoint that sent them. A request for log files is
 * listed to its cashpoint until an upload is stored on it. The push topic routes just answer null.
 */
import type { Call, Routes } from '../call';
import { integer, list, Refusal, record } from '../call';

export interface LoggedAction {
  actionTime: string;
  actionCode: number;
  [field: string]: unknown;
}

declare module '../tables' {
  interface TableRows {
    actionLog: LoggedAction & { loggedBy: number };
    deviceLog: { loggedBy: number; entry: unknown };
    /** Daily log files that we want to see from a cashpoint, and the file once it came. */
    logFileRequests: { requestId: number; cashpointId: number; startDate: string; endDate: string; upload?: string };
    mails: { invoiceId: number; email: string };
  }
}

function keepActions({ tables, body, cashpointId }: Call): void {
  // The whole list is checked before the first row is written, so one bad action code keeps the
  // entire batch out.
  const actions = list(body).map((entry) => {
    const action = record(entry, 'record');
    return { ...action, actionCode: integer(action.actionCode, 'actionCode') } as LoggedAction;
  });
  // The key is fetched once and counted up by hand: three actions starting at key 8 take 8, 9 and
  // 10.
  let key = tables.nextKey('actionLog');
  for (const action of actions) tables.put('actionLog', key++, { ...action, loggedBy: cashpointId });
}

function keepDeviceLog({ tables, body, cashpointId }: Call): void {
  let key = tables.nextKey('deviceLog');
  for (const entry of list(body)) tables.put('deviceLog', key++, { loggedBy: cashpointId, entry });
}

/**
 * An upload takes a request off this list, so a cashpoint that failed to send its files is asked
 * again.
 */
const wantedFiles = ({ tables, cashpointId }: Call) =>
  tables
    .all('logFileRequests')
    .filter((request) => request.cashpointId === cashpointId && request.upload === undefined)
    .map(({ requestId, startDate, endDate }) => ({ requestId, startDate, endDate }));

function takeFiles({ tables, body, headers }: Call): void {
  // The body is the file itself, so the request's number travels in a header. Node gives header
  // names in lower case, hence requestid.
  const request = tables.get('logFileRequests', integer(headers.requestid, 'requestId'));
  if (!request) throw new Refusal(404, 'LogFile_NotRequested', 'Nobody asked for these files');
  tables.put('logFileRequests', request.requestId, { ...request, upload: String(body) });
}

function mailBill({ tables, body }: Call): void {
  const { invoiceId, email } = record(body);
  const invoiceNo = integer(invoiceId, 'invoiceId');
  // The bill must be known here before a mail is noted for it.
  if (!tables.get('bills', invoiceNo)) throw new Refusal(404, 'Invoice_NotFound', `There is no invoice ${invoiceNo}`);
  if (!String(email).includes('@')) throw new Refusal(400, 'Email_Invalid', 'This is no e-mail address');
  // Only a row is written; nothing is sent from here. Each call takes a new key, so asking twice
  // leaves two rows.
  tables.put('mails', tables.nextKey('mails'), { invoiceId: invoiceNo, email: String(email) });
}

export const logRoutes: Routes = {
  'POST Log': keepActions,
  'POST DeviceLog': keepDeviceLog,
  'GET Log/CashpointLogFile': wantedFiles,
  'PUT Log/UpdateCashpointLogFile': takeFiles,
  'POST Invoices/MailInvoice': mailBill,
  'POST Push/Topics/Subscribe': () => null,
  'POST Push/Topics/Unsubscribe': () => null,
};

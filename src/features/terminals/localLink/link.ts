import { addPosErrorLog, addPosLog } from '@/core/log/appLogger';
import { localFetch } from '@/core/platform/localFetch';
import { getQueryStringFromObject } from '@/core/utils/lists';
import { validateLocalNetworkAccess } from '@/features/devices/operations/deviceAccess';
import { pairedTerminalOf } from '@/features/devices/rules/deviceInfo';
import type { Device } from '@/features/devices/types';
import { translate } from '@/translations/translate';

/** The terminal got the request, or may have got it, and it came to nothing. */
export class PayntPaxError extends Error {
  constructor(
    message: string,
    /** Nothing has happened: the terminal has refused the request, or never heard of it. */
    readonly isRefusal: boolean,
    /** The terminal's own answer, if there was one. */
    readonly status?: number,
  ) {
    super(message);
  }
}

/** Where a terminal is, and by what it knows this till. */
export interface LinkAddress {
  ip: string;
  tid: string;
  authToken: string;
}

/** A number, never a name: only by its number the terminal's own certificate is trusted. Some keypads offer only commas. */
export function addressIn(ip = ''): string {
  const address = ip.trim().replaceAll(',', '.');
  const parts = address.split('.');
  const isAddress = parts.length === 4 && parts.every((part) => /^\d{1,3}$/.test(part) && Number(part) < 256);
  if (!isAddress) throw new PayntPaxError(translate('labels.settings.invalidIp'), true);
  return address;
}

/** Throws for a terminal that was never paired. */
export function linkOf(device: Pick<Device, 'ip' | 'deviceInfo'> | undefined): LinkAddress {
  const ip = addressIn(device?.ip);
  const { serialNumber: tid, authToken } = pairedTerminalOf(device ?? {});
  if (!tid || !authToken) throw new PayntPaxError(translate('labels.hardware.adyenError.InvalidDeviceInfo'), true);
  return { ip, tid, authToken };
}

export interface LinkRequest {
  method: 'GET' | 'POST' | 'DELETE';
  /** What is asked for, such as "transaction". */
  operation: string;
  query?: Readonly<Record<string, string | boolean>>;
  body?: unknown;
}

function parse(text: string): unknown {
  try {
    return JSON.parse(text);
  } catch {
    return undefined;
  }
}

/** Encoded: what stands in the address could change the request, which carries the right to charge cards. */
const queryOf = (query: LinkRequest['query'] = {}): string =>
  getQueryStringFromObject(
    Object.fromEntries(Object.entries(query).map(([name, value]) => [name, encodeURIComponent(value)])),
  );

/** One request to the terminal. Its answer is empty where it says nothing that can be read. */
export async function askLink<T extends object>(
  { ip, authToken }: Pick<LinkAddress, 'ip'> & Partial<LinkAddress>,
  { method, operation, query, body }: LinkRequest,
): Promise<Partial<T>> {
  const fetch = localFetch();
  if (!fetch) throw new PayntPaxError(translate('labels.hardware.terminalNotAvailable'), true);
  if (!(await validateLocalNetworkAccess())) {
    throw new PayntPaxError(translate('labels.hardware.terminalConnectionNotAllowed'), true);
  }
  const answer = await fetch({
    method,
    url: `https://${ip}:8080/locallink/1.0.0/${operation}${queryOf(query)}`,
    headers: {
      Accept: 'application/json',
      'Content-Type': 'application/json',
      ...(authToken ? { Authorization: `Bearer ${authToken}` } : {}),
    },
    body: body === undefined ? null : JSON.stringify(body),
  });
  const what = `${method} ${operation}`;
  if (!answer.success) {
    void addPosErrorLog(`Local Link API did not answer ${what} => ${answer.error}`);
    const wasOff = /^connect\b/.test(answer.error);
    const text = translate('labels.terminalPayment.returnCodeMessage.communicationError', { code: '' }).trim();
    throw new PayntPaxError(wasOff ? text : answer.error, wasOff);
  }
  const { status, data } = answer;
  const read = parse(data);
  if (status !== 200) {
    void addPosErrorLog(`Failed to fetch Local Link API => ${status}. Request=${what}. Response=${data}`);
    const isRefusal = status >= 400 && status < 500;
    throw new PayntPaxError(translate('labels.hardware.paynt.responseTransactionError'), isRefusal, status);
  }
  if (typeof read === 'object' && read !== null) return read as T;
  void addPosLog(`Paynt PAX response from ${what} is not a valid JSON => ${data}`);
  return {};
}

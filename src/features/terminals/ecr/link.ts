import { messageOf } from '@/core/api/errors';
import { TERMINAL_ERROR } from '@/core/constants/codes';
import { addPosLog } from '@/core/log/appLogger';
import { hostApi } from '@/core/platform/hostApi';
import { tcpClient } from '@/core/platform/tcpClient';
import type { TerminalRequest } from '@/core/platform/terminalLink';
import { TerminalLink } from '@/core/platform/terminalLink';
import { TerminalLog } from '@/core/platform/terminalLog';
import { perStore } from '@/core/store/holder';
import { showToaster } from '@/core/toaster/toaster';
import { laterCode } from '@/core/utils/laterCode';
import { validateLocalNetworkAccess } from '@/features/devices/operations/deviceAccess';
import type { Device } from '@/features/devices/types';
import type { Fields, TerminalDocument } from './document';

const xml = laterCode(() => import('./document'));

const DEFAULT_PORT = 4445;
const LOG_PORT = 5551;
const OLDEST_PROTOCOL = '7.2.0';

/** The terminal itself gives up after 90 seconds. */
export const LONG = 92_000;
export const SHORT = 4000;

const log = (text: string): void => void addPosLog(text);

/** A handheld has a connection of its own; on the desktop the host keeps it. */
const ownLink = perStore(() => {
  const connect = tcpClient();
  return {
    link: connect && new TerminalLink(connect, log),
    log: connect && new TerminalLog(connect, log),
    stopHearing: () => {},
  };
});

const frame = (document: string): string => {
  const length = new TextEncoder().encode(document).length;
  return `\n  PUT / HTTP/1.0\nContent-Length: ${length}\ncontent-type: text/xml\n\n${document}`;
};

async function send(request: TerminalRequest, createNew: boolean): Promise<string> {
  const host = hostApi?.hardware.terminal;
  if (host) {
    const answer = await host.sendRequest(request, createNew);
    if (answer.success) return answer.data;
    throw new Error(answer.error);
  }
  const { link } = ownLink();
  if (!link) {
    showToaster('labels.hardware.terminalNotAvailable', { type: 'error' });
    throw new Error(TERMINAL_ERROR.cancel);
  }
  if (!(await validateLocalNetworkAccess())) {
    showToaster('labels.hardware.terminalConnectionNotAllowed', { type: 'error' });
    throw new Error(TERMINAL_ERROR.cancel);
  }
  return link.sendRequest(request, createNew);
}

interface Exchange {
  request: Fields;
  timeout?: number;
  createNew?: boolean;
  /** Somebody waits for it at the till. */
  showBusyMessage?: boolean;
}

/**
 * Sends one request and gives the terminal's answer. It rejects with "terminalBusy" or "Connection not established" when the
 * terminal got nothing of it, with "cancel" when a request to cancel went through, and after any other failure the terminal
 * may have done what it was asked.
 */
export async function once(device: Device, exchange: Exchange): Promise<TerminalDocument> {
  const { request, timeout = LONG, createNew = false, showBusyMessage } = exchange;
  const { buildDocument, readDocument } = await xml.fetch();
  const document = buildDocument(device.protocolVersion || OLDEST_PROTOCOL, request);
  const address = { host: device.ip ?? '', port: device.tcpport || DEFAULT_PORT };
  try {
    const answer = await send({ ...address, data: frame(document), timeout }, createNew);
    // Whose identity card it was is nobody's business.
    if (!('ReadCardRequest' in request)) void addPosLog(`Payment terminal response => ${answer}`, true);
    return readDocument(answer);
  } catch (error) {
    if (messageOf(error) === TERMINAL_ERROR.busy) {
      void addPosLog('Payment terminal is busy with another request, new request was not sent');
      if (showBusyMessage) showToaster('labels.hardware.terminalBusyTryAgain', { type: 'error' });
    }
    throw error;
  }
}

/** Lets the terminal go, unless somebody still waits for its answer. */
export async function endTerminalConnection(force = false): Promise<void> {
  const host = hostApi?.hardware.terminal;
  try {
    if (host) {
      const answer = await host.closeConnection(force);
      if (answer.success && answer.closed) host.closeLogConnection();
    } else if (ownLink().link?.endConnection(force)) {
      ownLink().log?.destroy();
    }
  } catch (error) {
    void addPosLog(`The terminal's connection: ${messageOf(error)}`);
  }
}

/** Hears what the terminal tells of its work; nobody waits for that. */
export function listenToTerminal({ ip = '' }: Device, hear: (text: string) => void): void {
  const ended = (error: unknown): void => void addPosLog(`Payment terminal's socket threw error: ${messageOf(error)}`);
  const host = hostApi?.hardware.terminal;
  if (host) {
    ownLink().stopHearing();
    ownLink().stopHearing = host.onLogClientData(hear);
    host.connectToLogClient(ip, LOG_PORT).then((answer) => {
      if (answer !== true && !answer.success) ended(answer.error);
    }, ended);
    return;
  }
  ownLink().log?.connectAndListen(ip, LOG_PORT, hear).catch(ended);
}

import { messageOf } from '@/core/api/errors';
import { sendWrite } from '@/core/api/fetchData';
import { TERMINAL_ERROR } from '@/core/constants/codes';
import { addPosErrorLog, addPosLog } from '@/core/log/appLogger';
import type { RootState } from '@/core/store/state';
import type { ThunkAction } from '@/core/store/thunk';
import { showToaster } from '@/core/toaster/toaster';
import { sleep } from '@/core/utils/time';
import { selectCashpointId } from '@/features/cashpoint/selectors';
import type { Device } from '@/features/devices/types';
import { loadDevices } from '@/features/hardware/operations/changeDevices';
import { askingForMoney } from '@/features/paymentTypes/askingForMoney';
import { printTerminalReceipt } from '@/features/printing/operations/terminalReceipt';
import type { PlainTranslationKey } from '@/translations/key';
import { terminalText } from '../messages';
import { getIngenicoTerminal, reachableTerminal } from './device';
import type { Fields, TerminalDocument } from './document';
import { endTerminalConnection, once, SHORT } from './link';
import {
  emptyCardNumbers,
  emptyDiscounts,
  getParametersRequest,
  pingRequest,
  printsOnTerminal,
  sendStatusRequest,
  sendToBankRequest,
  setParametersRequest,
} from './requests';
import { refusalOf } from './returnCodes';
import { LAST_GOOD_CODE, readableError } from './sale';

/** Its own receipts come out of the terminal while the connection stands. */
const letGo =
  (receipt: string): ThunkAction<Promise<void>> =>
  async (_dispatch, getState) => {
    if (!receipt.trim() || !printsOnTerminal(getState())) await endTerminalConnection();
  };

/** Asks for something that ends in a paper. Rejects with the reason, as the cashier should read it. */
const printAnswer =
  (requestOf: (state: RootState) => Fields): ThunkAction<Promise<TerminalDocument>> =>
  async (dispatch, getState) => {
    let receipt = '';
    try {
      const answer = await once(reachableTerminal(getState()), { request: requestOf(getState()) });
      receipt = answer.text('ReceiptData');
      dispatch(printTerminalReceipt(receipt));
      return answer;
    } catch (error) {
      void addPosLog(`Payment terminal: ${messageOf(error)}`);
      throw readableError(error);
    } finally {
      await dispatch(letGo(receipt));
    }
  };

/** Has the terminal bring its stored payments to the bank. Rejects with the reason when they didn't get there. */
export const sendTransactionsToBank = (): ThunkAction<Promise<void>> => async (dispatch) => {
  const answer = await dispatch(printAnswer(sendToBankRequest));
  const code = answer.number('ReturnCode') ?? 0;
  if (code <= LAST_GOOD_CODE) return;
  throw new Error(terminalText(refusalOf(answer.text('Reason'), code) || 'labels.transaction.sendToBankFailed'));
};

/** Prints what the terminal has sent to the bank last. */
export const terminalSendStatusRequest = (): ThunkAction<Promise<void>> => async (dispatch) => {
  await dispatch(printAnswer(sendStatusRequest));
};

/** Whether the terminal can be reached. */
export const terminalPingRequest =
  (device?: Device): ThunkAction<Promise<void>> =>
  async (_dispatch, getState) => {
    const terminal = device ?? getIngenicoTerminal(getState());
    const tell = (text: PlainTranslationKey, type: 'success' | 'error' = 'error') => showToaster(text, { type });
    if (!terminal?.ip) return void tell('labels.settings.invalidIp');
    if (!terminal.tcpport) return void tell('labels.settings.invalidPort');
    try {
      await once(terminal, { request: pingRequest, timeout: SHORT });
      tell('labels.settings.terminalConnectionOk', 'success');
    } catch (error) {
      void addPosLog(`PingRequest error => ${messageOf(error)}`);
      tell('labels.settings.terminalConnectionBad');
    } finally {
      await endTerminalConnection();
    }
  };

/** One short request on a connection of its own; its failure is no news for the user. */
async function setUp(terminal: Device, request: Fields): Promise<TerminalDocument | null> {
  try {
    return await once(terminal, { request, timeout: SHORT, createNew: true });
  } catch (error) {
    void addPosLog(`${Object.keys(request)[0]} error => ${messageOf(error)}`);
    return null;
  } finally {
    await endTerminalConnection();
  }
}

/** The back office keeps what the terminal tells of itself: later documents follow the protocol that it speaks. */
const terminalGetParametersRequest = (): ThunkAction<Promise<void>> => async (dispatch, getState) => {
  const terminal = getIngenicoTerminal(getState());
  if (!terminal?.ip || !terminal.tcpport) return;
  const answer = await setUp(terminal, getParametersRequest);
  if (!answer) return;
  const version = answer.text('TermXMLVer') || '7.2.0';
  const info = {
    serialNo: answer.text('SerialNo'),
    termAppVer: answer.text('TermAppVer'),
    terminalId: answer.text('TerminalID'),
    termXmlVer: version,
    hostType: answer.text('HostType'),
    protocolVersion: version,
    deviceId: terminal.deviceId,
    cashPointId: selectCashpointId(getState()),
  };
  try {
    await sendWrite('put', 'Devices/UpdateTerminalInfo', info);
    await dispatch(loadDevices(getState().dataSync.maxRowVer ?? 0));
  } catch (error) {
    void addPosErrorLog(`The back office does not know the terminal's settings: ${messageOf(error)}`);
  }
};

const READ_AFTER = 1000;

/**
 * Makes the terminal work as this till does. Whoever has asked for it hears how it went; by itself it leaves a terminal alone
 * that takes money.
 */
export const terminalSetParametersRequest =
  (isAsked = false): ThunkAction<Promise<void>> =>
  async (dispatch, getState) => {
    const terminal = getIngenicoTerminal(getState());
    if (!terminal?.ip || !terminal.tcpport || (!isAsked && askingForMoney().isRunning())) return;
    const fail = () => isAsked && showToaster('labels.settings.terminalSetParametersFail', { type: 'error' });
    try {
      const answer = await once(terminal, { request: setParametersRequest(getState()), timeout: SHORT });
      await endTerminalConnection();
      if (answer.text('ReturnCode') !== '0') return void fail();
    } catch (error) {
      void addPosLog(`TerminalSetParametersRequest error => ${messageOf(error)}`);
      const isOthers = messageOf(error) === TERMINAL_ERROR.busy;
      if (!isOthers) await endTerminalConnection();
      if (messageOf(error) !== TERMINAL_ERROR.cancel) fail();
      return;
    }
    await setUp(terminal, emptyDiscounts);
    await setUp(terminal, emptyCardNumbers);
    if (isAsked) showToaster('labels.settings.terminalSetParametersSuccess', { type: 'success' });
    await sleep(READ_AFTER);
    await dispatch(terminalGetParametersRequest());
  };

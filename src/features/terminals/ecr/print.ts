/*
 * Turns a paper into text with printer marks, cuts it at line ends and has the terminal print all
 * the pieces in one request. The print queue hears of the start, then of completion or failure,
 * and the connection is let go last. Only an answer with a return code can mark a paper as
 * hopeless; a broken exchange is reported after a pause and without that mark.
 */
import { messageOf } from '@/core/api/errors';
import { addPosErrorLog } from '@/core/log/appLogger';
import { sleep } from '@/core/utils/time';
import { cardTerminalPrinterDriver } from '@/features/printing/escpos/commands';
import type { OutputList } from '@/features/printing/layout/tokens';
import { isDriverCommand } from '@/features/printing/layout/tokens';
import type { PrintPath } from '@/features/printing/queue/printQueue';
import { printerKey } from '@/features/printing/queue/printRoute';
import { printComplete, printFailed, printStart } from '@/features/printing/queue/reports';
import { showTerminalError } from '../messages';
import { reachableTerminal } from './device';
import { endTerminalConnection, once } from './link';
import { printLineRequest } from './requests';
import { refusalOf } from './returnCodes';

const LIMIT = 10_000;
const PAUSE_AFTER_FAILURE = 1000;

/** The terminal takes no longer lines; the bytes are counted from 0. */
const LAST_BREAK = 1991;
const LINE_FEED = 10;

/** The terminal will never print this paper: another try is no use. */
const HOPELESS_CODES: readonly (number | undefined)[] = [32769, 32770, 32771, 32773, 32779];

/** The text of a paper, in the marks that the terminal's printer understands. */
const asText = (receipt: Readonly<OutputList>): string =>
  receipt
    .map((element) =>
      isDriverCommand(element, cardTerminalPrinterDriver) ? cardTerminalPrinterDriver[element] : element,
    )
    .join('')
    .replaceAll(/\{fCut\}|\{Init\}/g, '')
    .replaceAll('*}{*', ',');

/** Cut at the ends of lines where it can be. */
export function chunksOf(text: string): string[] {
  const decoder = new TextDecoder();
  // The limit counts bytes, not characters: "õ" takes two. A line feed byte never occurs inside a
  // longer UTF-8 character, so no cut splits one.
  let bytes = new TextEncoder().encode(text);
  const chunks: string[] = [];
  while (bytes.length > 0) {
    const before = bytes.lastIndexOf(LINE_FEED, LAST_BREAK);
    // With line feeds at 1500 and 2999, the first chunk is bytes 0 to 1499 and the rest starts at
    // 1501. A line without a break up to 1991 runs on to its next break, or to the end.
    const at = before >= 0 ? before : bytes.indexOf(LINE_FEED, LAST_BREAK - 1);
    const cut = at < 0 ? bytes.length : at;
    chunks.push(decoder.decode(bytes.subarray(0, cut)));
    // Drops the line feed at the cut. Past the end this gives an empty array, which ends the loop.
    bytes = bytes.subarray(cut + 1);
  }
  return chunks;
}

/** Prints on the terminal's own printer. */
export const printOnTerminal: PrintPath =
  ({ receipt, device }) =>
  async (dispatch, getState) => {
    const key = printerKey(device);
    dispatch(printStart(key, device));
    try {
      const terminal = { ...reachableTerminal(getState()), tcpport: 4445 };
      const answer = await once(terminal, { request: printLineRequest(chunksOf(asText(receipt))), timeout: LIMIT });
      const code = answer.number('ReturnCode');
      if (code === 0) return void dispatch(printComplete(`COMPLETE ${terminal.ip}`, receipt, device));
      const refusal = refusalOf('', code);
      void addPosErrorLog(`EMV Print ERROR: ${code} ${refusal}`);
      showTerminalError(refusal, code);
      dispatch(printFailed(`FAILED ${terminal.ip}`, receipt, device, HOPELESS_CODES.includes(code)));
    } catch (error) {
      void addPosErrorLog(`EMV Print ERROR: ${messageOf(error)}`);
      await sleep(PAUSE_AFTER_FAILURE);
      // The address comes from the device, because finding the terminal may be what failed.
      dispatch(printFailed(`FAILED ${device.ip ?? ''}`, receipt, device));
    } finally {
      await endTerminalConnection();
    }
  };

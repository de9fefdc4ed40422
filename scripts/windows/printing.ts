// Runs under Windows' own Node.js: lists its printers, and prints what it is handed. There it has no standard output.
import { readFileSync, writeFileSync } from 'node:fs';
import { printThroughSpooler } from '../../desktop/devices/printers/spooler/printJob';
import { SpoolerPrinters } from '../../desktop/devices/printers/spooler/spoolerPrinters';
import { INVALID_PARAMETER, loadSpooler } from '../../desktop/devices/printers/spooler/winspool';

const receipt = readFileSync('receipt.bin');
const printers = new SpoolerPrinters(process.platform);
const outcome = (work: Promise<unknown>) => work.then((answer) => answer ?? 'printed').catch(({ message }) => message);

/** Wine has another number for a job that has gone. */
const INVALID_HANDLE = 6;
const spooler = loadSpooler();
const asOnWindows = {
  ...spooler,
  lastError: () => (spooler.lastError() === INVALID_HANDLE ? INVALID_PARAMETER : spooler.lastError()),
};

const answers = {
  names: await outcome(printers.names()),
  unknown: await outcome(printers.print({ deviceInfo: 'Nobody' }, receipt)),
  known: await outcome(printThroughSpooler(asOnWindows, 'Receipts', receipt)),
};
writeFileSync('answers.json', JSON.stringify(answers));

import { loadLibrary } from '../../../loadLibrary';

type Koffi = typeof import('koffi');
type TypeSpec = string | ReturnType<Koffi['struct'] | Koffi['out']>;

/** The system's own number of what went wrong. */
export const INSUFFICIENT_BUFFER = 122;
export const INVALID_PARAMETER = 87;
export const NOT_FOUND = 1168;
export const INVALID_PRINTER_NAME = 1801;

/** Fills a buffer; `needed` says how long it has to be when it is too short. */
export interface Reading {
  isDone: boolean;
  needed: number;
}

/** One opened print queue. */
export interface PrintQueue {
  close(): void;
  /** 0 when it fails. */
  startDocument(name: string): number;
  startPage(): boolean;
  /** How many bytes it took; nothing when it fails. */
  write(bytes: Uint8Array): number | null;
  endPage(): boolean;
  endDocument(): boolean;
  abort(): void;
  readPrinter(level: 2 | 6, into: Buffer): Reading;
  readJob(job: number, into: Buffer): Reading;
  deleteJob(job: number): boolean;
}

/** The Windows print spooler. Each call may take as long as a printer elsewhere doesn't answer. */
export interface Spooler {
  /** Of the last call that failed; it belongs to the thread that made the call. */
  lastError(): number;
  open(name: string): PrintQueue | null;
  names(): string[];
  /** Where the status stands in what is read of a job, and the attributes in what is read of a printer. */
  places: { jobStatus: number; printerAttributes: number };
}

const OF_THIS_USER = 0x2 + 0x4;
const DELETE = 5;

export function loadSpooler(): Spooler {
  const { decode, load, out, pointer, sizeof, struct } = loadLibrary<Koffi>('koffi');
  const winspool = load('winspool.drv');
  const handle = 'void *';
  const [number, bytes] = ['uint32_t', 'uint8_t *'];
  const count = out(pointer(number));
  const text = 'str16';
  const documentInfo = struct({ pDocName: text, pOutputFile: text, pDatatype: text });
  const printerInfo = struct({ pPrinterName: text, pServerName: text, Attributes: number });
  const define = (name: string, ...parameters: TypeSpec[]) => winspool.func('__stdcall', name, 'int32_t', parameters);

  const open = define('OpenPrinterW', text, out(pointer(handle)), handle);
  const close = define('ClosePrinter', handle);
  const startDocument = define('StartDocPrinterW', handle, number, pointer(documentInfo));
  const endDocument = define('EndDocPrinter', handle);
  const startPage = define('StartPagePrinter', handle);
  const endPage = define('EndPagePrinter', handle);
  const write = define('WritePrinter', handle, bytes, number, count);
  const abort = define('AbortPrinter', handle);
  const readPrinter = define('GetPrinterW', handle, number, bytes, number, count);
  const readJob = define('GetJobW', handle, number, number, bytes, number, count);
  const changeJob = define('SetJobW', handle, number, number, bytes, number);
  const listPrinters = define('EnumPrintersW', number, text, number, bytes, number, count, count);
  const lastError = load('kernel32.dll').func('__stdcall', 'GetLastError', number, []);

  const reading = (read: (needed: number[]) => number): Reading => {
    const needed = [0];
    return { isDone: read(needed) !== 0, needed: needed[0] ?? 0 };
  };

  const queueOf = (printer: unknown): PrintQueue => ({
    close: () => void close(printer),
    startDocument: (pDocName) => startDocument(printer, 1, { pDocName, pOutputFile: null, pDatatype: 'RAW' }),
    startPage: () => startPage(printer) !== 0,
    write(data) {
      const written = [0];
      return write(printer, data, data.length, written) === 0 ? null : (written[0] ?? 0);
    },
    endPage: () => endPage(printer) !== 0,
    endDocument: () => endDocument(printer) !== 0,
    abort: () => void abort(printer),
    readPrinter: (level, into) => reading((needed) => readPrinter(printer, level, into, into.length, needed)),
    readJob: (job, into) => reading((needed) => readJob(printer, job, 1, into, into.length, needed)),
    deleteJob: (job) => changeJob(printer, job, 0, null, DELETE) !== 0,
  });

  return {
    lastError,
    open(name) {
      const printer: unknown[] = [null];
      return open(name, printer, null) === 0 ? null : queueOf(printer[0]);
    },
    names() {
      const [needed, found] = [[0], [0]];
      let list = Buffer.alloc(0);
      for (let attempt = 0; attempt < 4; attempt += 1) {
        if (listPrinters(OF_THIS_USER, null, 4, list, list.length, needed, found) !== 0) break;
        if (lastError() !== INSUFFICIENT_BUFFER) return [];
        list = Buffer.alloc(needed[0] ?? 0);
      }
      const size = sizeof(printerInfo);
      return Array.from({ length: found[0] ?? 0 }, (_, at) => decode(list, at * size, printerInfo).pPrinterName);
    },
    places: { jobStatus: 7 * sizeof(handle), printerAttributes: 13 * sizeof(handle) },
  };
}

import { loadLibrary } from '../../loadLibrary';

type Koffi = typeof import('koffi');
type TypeSpec = string | ReturnType<Koffi['struct'] | Koffi['out']>;

/** A card in a reader, ready to be spoken to. */
export interface SmartCard {
  transmit(command: Uint8Array): Promise<Uint8Array>;
  /** The card itself stays as it is. */
  disconnect(): Promise<void>;
}

/** A reader as the system sees it now. */
export interface ReaderState {
  name: string;
  hasCard: boolean;
  /** Another number than before: a card has gone or come since, and be it the same one. */
  changes: number;
  /** What the card says of itself when it gets power, in upper-case hex. */
  atr: string;
}

/** The smart-card service of the system. */
export interface SmartCards {
  look(): Promise<ReaderState[]>;
  connect(reader: string): Promise<SmartCard>;
  close(): Promise<void>;
}

interface Platform {
  library: string;
  /** Windows has two forms of each function that takes texts. */
  suffix: string;
  number: TypeSpec;
  handle: TypeSpec;
  atrLength: number;
}

const PLATFORMS: Readonly<Partial<Record<NodeJS.Platform, Platform>>> = {
  win32: { library: 'winscard.dll', suffix: 'A', number: 'uint32_t', handle: 'uintptr_t', atrLength: 36 },
  linux: { library: 'libpcsclite.so.1', suffix: '', number: 'ulong', handle: 'long', atrLength: 33 },
};

const SYSTEM_SCOPE = 2;
const EXCLUSIVE = 1;
const SHARED = 2;
const ANY_PROTOCOL = 3;
const LEAVE_CARD = 0;
const CARD_PRESENT = 0x20;
const NO_READERS = 0x8010002e;
const LONGEST_LIST = 4096;
const LONGEST_ANSWER = 512;

type Call = (...given: unknown[]) => Promise<number>;

/** Each call has a thread of its own: a card may take seconds over an answer. */
function bind({ library, suffix, number, handle, atrLength }: Platform) {
  const { array, inout, load, out, pointer, struct } = loadLibrary<Koffi>('koffi');
  const system = load(library);
  const define = (name: string, ...parameters: TypeSpec[]): Call => {
    const run = system.func(name, 'int32_t', parameters);
    return (...given) =>
      new Promise((resolve, reject) =>
        run.async(...given, (error: unknown, code: number) => (error ? reject(error) : resolve(code >>> 0))),
      );
  };
  const text = 'const char *';
  const bytes = 'uint8_t *';
  const readers = struct({
    szReader: text,
    pvUserData: 'void *',
    dwCurrentState: number,
    dwEventState: number,
    cbAtr: number,
    rgbAtr: array('uint8_t', atrLength),
  });
  const protocol = struct({ dwProtocol: number, cbPciLength: number });
  return {
    establish: define('SCardEstablishContext', number, 'void *', 'void *', out(pointer(handle))),
    release: define('SCardReleaseContext', handle),
    listReaders: define(`SCardListReaders${suffix}`, handle, text, bytes, inout(pointer(number))),
    getStatusChange: define(`SCardGetStatusChange${suffix}`, handle, number, inout(pointer(readers)), number),
    connect: define(`SCardConnect${suffix}`, handle, text, number, number, out(pointer(handle)), out(pointer(number))),
    disconnect: define('SCardDisconnect', handle, number),
    transmit: define(
      'SCardTransmit',
      handle,
      pointer(protocol),
      bytes,
      number,
      'void *',
      bytes,
      inout(pointer(number)),
    ),
    sizeOfProtocol: 2 * (library.endsWith('.dll') ? 4 : 8),
  };
}

type Service = ReturnType<typeof bind>;

let bound: Service | undefined;

function check(what: string, code: number): void {
  if (code !== 0) throw new Error(`${what} failed: ${code.toString(16).toUpperCase()}`);
}

/** Windows and Linux tell in the upper half of a state how often it has changed. */
const changesIn = (state: number): number => state >>> 16;

async function listReaders(service: Service, context: unknown): Promise<string[]> {
  const names = Buffer.alloc(LONGEST_LIST);
  const length = [names.length];
  const code = await service.listReaders(context, null, names, length);
  if (code === NO_READERS) return [];
  check('Listing the card readers', code);
  return names.toString('utf8', 0, length[0]).split('\0').filter(Boolean);
}

async function connect(service: Service, context: unknown, reader: string): Promise<SmartCard> {
  const card = [0];
  const protocol = [0];
  const open = (mode: number) => service.connect(context, reader, mode, ANY_PROTOCOL, card, protocol);
  if ((await open(EXCLUSIVE)) !== 0) check('Connecting the card', await open(SHARED));
  const [handle] = card;
  return {
    async transmit(command) {
      const answer = Buffer.alloc(LONGEST_ANSWER);
      const length = [answer.length];
      const sent = { dwProtocol: protocol[0], cbPciLength: service.sizeOfProtocol };
      const code = await service.transmit(handle, sent, command, command.length, null, answer, length);
      check('Speaking to the card', code);
      return answer.subarray(0, length[0]);
    },
    disconnect: async () => void (await service.disconnect(handle, LEAVE_CARD)),
  };
}

export async function openSmartCards(): Promise<SmartCards> {
  const platform = PLATFORMS[process.platform];
  if (!platform) throw new Error('Smart cards are not available on this system');
  bound ??= bind(platform);
  const service = bound;
  const context = [0];
  check('Asking for the card readers', await service.establish(SYSTEM_SCOPE, null, null, context));
  const [handle] = context;
  return {
    async look() {
      const names = await listReaders(service, handle);
      if (names.length === 0) return [];
      const readers = names.map((szReader) => ({
        szReader,
        pvUserData: null,
        dwCurrentState: 0,
        dwEventState: 0,
        cbAtr: 0,
        rgbAtr: new Uint8Array(platform.atrLength),
      }));
      check('Looking at the card readers', await service.getStatusChange(handle, 0, readers, readers.length));
      return readers.map(({ szReader, dwEventState, cbAtr, rgbAtr }) => ({
        name: szReader,
        hasCard: (dwEventState & CARD_PRESENT) !== 0,
        changes: changesIn(dwEventState),
        atr: Buffer.from(rgbAtr.subarray(0, cbAtr)).toString('hex').toUpperCase(),
      }));
    },
    connect: (reader) => connect(service, handle, reader),
    close: async () => void (await service.release(handle)),
  };
}

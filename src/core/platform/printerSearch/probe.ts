import type { TcpConnect, TcpConnection } from '../tcpClient';

export interface FoundPrinter {
  ipAddress: string;
  port: number;
  /** As the printer calls itself; many don't say. */
  deviceName?: string;
}

/** Asks a receipt printer for its maker, its model and its serial number. */
const IDENTITY_PROBE = Uint8Array.of(0x1d, 0x49, 0x42, 0x1d, 0x49, 0x43, 0x1d, 0x49, 0x44);
// biome-ignore lint/suspicious/noControlCharactersInRegex: printers divide their answers by them
const IDENTITY_PROBE_SEPARATOR_REGEX = /[\u0000-\u0009\u000b\u000c\u000e-\u001f]+/;

/** Whether somebody takes the connection in time. */
const isTaken = (socket: TcpConnection, limit: number): Promise<boolean> =>
  new Promise((resolve) => {
    const settle = (isThere: boolean): void => {
      clearTimeout(timer);
      resolve(isThere);
    };
    const timer = setTimeout(settle, limit, false);
    socket.once('connect', () => settle(true));
    socket.on('error', () => settle(false));
    socket.once('close', () => settle(false));
  });

/** What a computer listens on for others of the network, and a receipt printer doesn't. */
const WORKSTATION_PORTS = [135, 139, 445, 631];
const WORKSTATION_LIMIT = 450;

export async function isWorkstation(host: string, connect: TcpConnect): Promise<boolean> {
  for (const port of WORKSTATION_PORTS) {
    const socket = connect({ host, port });
    const answers = await isTaken(socket, WORKSTATION_LIMIT);
    socket.destroy();
    if (answers) return true;
  }
  return false;
}

/** All that comes within the time; nothing from a printer that hangs up over the question. */
const askIdentity = (socket: TcpConnection, time: number): Promise<Uint8Array> =>
  new Promise((resolve) => {
    const answer: number[] = [];
    const timer = setTimeout(() => resolve(Uint8Array.from(answer)), time);
    const giveUp = (error: Error): void => {
      console.warn(`A printer did not say what it is: ${error.message}`);
      clearTimeout(timer);
      resolve(new Uint8Array());
    };
    socket.on('data', (bytes) => void answer.push(...bytes));
    socket.on('error', giveUp);
    socket.write(IDENTITY_PROBE, (error) => error && giveUp(error));
  });

/** "EPSON TM-T20II" of the bytes that a printer answers with. */
function extractPrintableIdentity(bytes: Uint8Array): string | undefined {
  const pieces = new TextDecoder().decode(bytes).replaceAll('_', ' ').split(IDENTITY_PROBE_SEPARATOR_REGEX);
  const readable = pieces.map((piece) => piece.trim()).filter(({ length }) => length >= 2);
  return readable.join(' ') || undefined;
}

/** The printer at that address, if there is one: whoever takes receipts there counts, also when it says nothing. */
export async function probeRawPrintingPort(
  host: string,
  port: number,
  connectTimeoutMs: number,
  identityReadTimeoutMs: number,
  connect: TcpConnect,
): Promise<FoundPrinter | null> {
  const socket = connect({ host, port });
  try {
    if (!(await isTaken(socket, connectTimeoutMs))) return null;
    const deviceName = extractPrintableIdentity(await askIdentity(socket, identityReadTimeoutMs));
    return { ipAddress: host, port, ...(deviceName && { deviceName }) };
  } finally {
    socket.destroy();
  }
}

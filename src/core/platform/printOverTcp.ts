import type { TcpConnection } from './tcpClient';

/** Milliseconds without any progress after which a printer counts as hung. */
const SILENCE = 3000;
/** How long a printer may take to let go once it has everything. */
const FAREWELL = 3000;
/** A printer that is busy with another till's paper takes the connection and ends it within so many milliseconds. */
const GREETING = 100;

/** Settles when the printer is ready for a receipt. Whatever goes wrong until then, nothing was printed. */
export function connected(socket: TcpConnection): Promise<void> {
  return new Promise((resolve, reject) => {
    socket.setTimeout(SILENCE);
    socket.once('timeout', () => reject(new Error('timeout')));
    socket.on('error', ({ message }) => reject(new Error(`Not connected: ${message}`)));
    socket.once('close', () => reject(new Error('Not connected: the printer hung up')));
    socket.once('connect', () => {
      // Only who reads hears that the other side has hung up.
      socket.resume();
      setTimeout(resolve, GREETING);
    });
  });
}

/** Settles when all bytes are with the system; before that whatever goes wrong is a failure. */
function handOver(socket: TcpConnection, receipt: Uint8Array, isStallFine: boolean): Promise<void> {
  return new Promise((resolve, reject) => {
    socket.once('timeout', () => (isStallFine ? resolve() : reject(new Error('timeout'))));
    socket.on('error', reject);
    socket.once('close', () => reject(new Error('connection closed')));
    socket.write(receipt, (error) => (error ? reject(error) : resolve()));
  });
}

/**
 * Waits for the printer to close: ending the connection over an answer that nobody has read can cut the end of a
 * receipt. What goes wrong now no longer matters, the paper is on its way.
 */
function letGo(socket: TcpConnection): Promise<void> {
  return new Promise((resolve) => {
    const timer = setTimeout(resolve, FAREWELL);
    socket.setTimeout(0);
    socket.once('close', () => {
      clearTimeout(timer);
      resolve();
    });
    socket.resume();
    socket.end();
  });
}

/**
 * Brings a receipt to a network printer; rejects when it hasn't got all of it. `isStallFine` is for printers that take
 * their time over a paper: one that stops reading in the middle then counts as printing.
 */
export async function printOverTcp(socket: TcpConnection, receipt: Uint8Array, isStallFine = false): Promise<void> {
  try {
    await connected(socket);
    await handOver(socket, receipt, isStallFine);
    await letGo(socket);
  } finally {
    socket.destroy();
  }
}

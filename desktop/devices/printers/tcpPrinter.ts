import type { Socket } from 'node:net';
import { connect } from 'node:net';
import type { LinkedDevice } from '../../bridge/records';

/** Milliseconds without any progress after which a printer counts as hung. */
const SILENCE = 3000;
/** How long a printer may take to let go once it has everything. */
const FAREWELL = 3000;

interface Print {
  receipt: Uint8Array;
  device: LinkedDevice;
}

/** Settles when all bytes are with the system; before that whatever goes wrong is a failure. */
function handOver(socket: Socket, receipt: Uint8Array): Promise<void> {
  return new Promise((resolve, reject) => {
    socket.setTimeout(SILENCE, () => reject(new Error('timeout')));
    socket.once('error', reject);
    socket.once('close', () => reject(new Error('connection closed')));
    socket.once('connect', () => {
      socket.write(receipt, (error) => {
        if (!error) return resolve();
        console.warn('Error writing to printer:', error);
        reject(error);
      });
    });
  });
}

/**
 * Waits for the printer to close: ending the connection over an answer that nobody has read can cut the end of a
 * receipt. What happens now no longer matters, the paper is on its way.
 */
function letGo(socket: Socket): Promise<void> {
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

export async function printToTcpPrinter({ receipt, device }: Print): Promise<true> {
  const { port, ip, tcpport } = device;
  if (port !== 'TCP') throw new Error(`Unsupported port type: ${port}`);
  if (!ip || !tcpport) throw new Error('Device IP or TCP port is missing');
  const socket = connect({ host: ip, port: tcpport });
  socket.on('error', () => {});
  try {
    await handOver(socket, receipt);
    await letGo(socket);
    return true;
  } finally {
    socket.destroy();
  }
}

import type { Socket } from 'node:net';
import { createServer } from 'node:net';
import { listen } from './listen';

export interface Printer {
  port: number;
  /** What came out, one piece a connection. */
  printed: Buffer[];
  /** Without paper it takes what it is sent, and prints nothing until there is some again. */
  setPaper: (hasPaper: boolean) => void;
  stop: () => Promise<void>;
}

/** A network printer that keeps what it is sent instead of printing it. */
export async function startPrinter(port = 0, onPrinted: (job: Buffer) => void = () => {}): Promise<Printer> {
  const printed: Buffer[] = [];
  const waiting = new Set<Socket>();
  let hasPaper = true;
  const server = createServer((socket) => {
    if (!hasPaper) waiting.add(socket.pause());
    const chunks: Buffer[] = [];
    socket.on('data', (chunk) => chunks.push(Buffer.from(chunk)));
    socket.on('error', () => {});
    socket.on('close', () => {
      const job = Buffer.concat(chunks);
      if (job.length === 0) return;
      printed.push(job);
      onPrinted(job);
    });
  });
  return {
    port: await listen(server, port),
    printed,
    setPaper(isThere) {
      hasPaper = isThere;
      if (!isThere) return;
      for (const socket of waiting) socket.resume();
      waiting.clear();
    },
    stop: () => new Promise((resolve) => server.close(() => resolve())),
  };
}

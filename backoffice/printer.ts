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

interface Presence {
  /** Any address of this machine; those that begin with 127 need no setting up. */
  host?: string;
  /** What it answers when it is asked who it is. */
  name?: string;
}

/** "GS I": a question, which leaves nothing on the paper. */
const QUESTION = Buffer.of(0x1d, 0x49);
const isQuestion = (bytes: Buffer): boolean => bytes.subarray(0, 2).equals(QUESTION);

/** A network printer that keeps what it is sent instead of printing it. */
export async function startPrinter(
  port = 0,
  onPrinted: (job: Buffer) => void = () => {},
  { host, name }: Presence = {},
): Promise<Printer> {
  const printed: Buffer[] = [];
  const waiting = new Set<Socket>();
  let hasPaper = true;
  const server = createServer((socket) => {
    if (!hasPaper) waiting.add(socket.pause());
    const chunks: Buffer[] = [];
    socket.on('data', (data) => {
      const chunk = Buffer.from(data);
      chunks.push(chunk);
      if (name && isQuestion(chunk)) socket.write(name);
    });
    socket.on('error', () => {});
    socket.on('close', () => {
      const job = Buffer.concat(chunks);
      if (job.length === 0 || isQuestion(job)) return;
      printed.push(job);
      onPrinted(job);
    });
  });
  return {
    port: await listen(server, port, host),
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

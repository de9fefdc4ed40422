import { createHash } from 'node:crypto';
import { unlink } from 'node:fs/promises';
import type { Server, Socket } from 'node:net';
import net from 'node:net';
import path from 'node:path';

/** No start has more to say; a stranger on the line might. */
const LONGEST_MESSAGE = 64 * 1024;

/** A pipe's name belongs to the whole machine: each user-data folder has its own. */
function meetingPlace(userData: string, platform: string): string {
  if (platform !== 'win32') return path.join(userData, 'till.sock');
  return `\\\\.\\pipe\\vornex-pos-${createHash('sha256').update(userData.toLowerCase()).digest('hex').slice(0, 32)}`;
}

function hear(connection: Socket, started: (args: string[]) => void): void {
  let text = '';
  connection.setEncoding('utf8');
  connection.on('data', (part) => {
    text += part;
    if (text.length > LONGEST_MESSAGE) connection.destroy();
  });
  connection.on('end', () => {
    connection.end();
    try {
      const args: unknown = JSON.parse(text);
      if (Array.isArray(args)) started(args.filter((argument) => typeof argument === 'string'));
    } catch (error) {
      console.warn('A second start sent nothing readable:', error);
    }
  });
  connection.on('error', () => {});
}

const listen = (server: Server, place: string): Promise<void> =>
  new Promise((resolve, reject) => {
    server.once('error', reject);
    server.listen(place, () => {
      server.off('error', reject);
      resolve();
    });
  });

/** True when a running till has taken the arguments. */
const handOver = (place: string, args: string[]): Promise<boolean> =>
  new Promise((resolve) => {
    const connection = net.connect(place, () => connection.end(JSON.stringify(args)));
    connection.on('close', (failed) => resolve(!failed));
    connection.on('error', () => {});
    // A till that hangs still holds its data: this start has to end all the same.
    connection.setTimeout(5000, () => connection.destroy());
    connection.resume();
  });

const isTaken = (error: unknown): boolean => (error as NodeJS.ErrnoException).code === 'EADDRINUSE';

/**
 * Only one till runs on a user-data folder. Null when another one does: it has been given this start's arguments.
 * Otherwise the answered function gives the place free.
 */
export async function claimTill(
  userData: string,
  args: string[],
  startedAgain: (args: string[]) => void,
  platform: string = process.platform,
): Promise<(() => void) | null> {
  const place = meetingPlace(userData, platform);
  const server = net.createServer({ allowHalfOpen: true }, (connection) => hear(connection, startedAgain));
  const free = (): void => void server.close();
  try {
    await listen(server, place);
    return free;
  } catch (error) {
    if (!isTaken(error)) throw error;
  }
  if (await handOver(place, args)) return null;
  // Left behind by a till that was killed.
  await unlink(place).catch(() => {});
  await listen(server, place);
  return free;
}

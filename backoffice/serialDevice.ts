import { spawnSync } from 'node:child_process';
import { closeSync, constants, openSync, rmSync, symlinkSync } from 'node:fs';
import path from 'node:path';
import { ReadStream } from 'node:tty';
import koffi from 'koffi';

/** The far end of a serial line. */
export interface SerialDevice {
  send(data: string | Uint8Array): void;
  onData(listener: (bytes: Uint8Array) => void): void;
  /** Somebody pulls the plug. */
  unplug(): void;
}

/** A pseudo-terminal: to whoever opens it by its name it is a serial port like any other. */
function openTerminal(): { far: number; name: string } {
  const system = koffi.load(null);
  const call = (signature: string, ...given: unknown[]) => system.func(signature)(...given);
  const far: number = call('int posix_openpt(int flags)', constants.O_RDWR | constants.O_NOCTTY);
  if (far < 0 || call('int grantpt(int fd)', far) || call('int unlockpt(int fd)', far)) {
    throw new Error('This system gives no pseudo-terminal');
  }
  return { far, name: call('const char *ptsname(int fd)', far) };
}

/** Plugs a device into one of the ports that `TILL_COM_PORTS` makes up. */
export function plugIn(folder: string, port: string): SerialDevice {
  const { far, name } = openTerminal();
  spawnSync('stty', [process.platform === 'darwin' ? '-f' : '-F', name, 'raw', '-echo']);
  // As long as one end is open here, the line outlives whoever opens and closes the port.
  const near = openSync(name, constants.O_RDWR | constants.O_NOCTTY);
  const line = new ReadStream(far);
  line.on('error', () => {});
  line.resume();
  const link = path.join(folder, port);
  symlinkSync(name, link);
  return {
    send: (data) => void (line as unknown as NodeJS.WritableStream).write(data),
    onData: (listener) => void line.on('data', listener),
    unplug() {
      rmSync(link, { force: true });
      closeSync(near);
      line.destroy();
    },
  };
}

import { execFile } from 'node:child_process';
import { readFile } from 'node:fs/promises';
import { promisify } from 'node:util';

const run = async (command: string, ...args: string[]): Promise<string> =>
  (await promisify(execFile)(command, args, { windowsHide: true })).stdout;

const readers: Record<string, () => Promise<string | undefined>> = {
  win32: async () => {
    const key = 'HKLM\\SOFTWARE\\Microsoft\\Cryptography';
    return /REG_SZ\s+(\S+)/.exec(await run('reg', 'query', key, '/v', 'MachineGuid', '/reg:64'))?.[1];
  },
  darwin: async () =>
    /"IOPlatformUUID" = "([^"]+)"/.exec(await run('ioreg', '-rd1', '-c', 'IOPlatformExpertDevice'))?.[1],
};

const readLinux = async (): Promise<string> =>
  readFile('/etc/machine-id', 'utf8').catch(() => readFile('/var/lib/dbus/machine-id', 'utf8'));

/** The name that the operating system gave this machine when it was installed. */
export async function readMachineIdentifier(platform: string = process.platform): Promise<string> {
  const identifier = (await (readers[platform] ?? readLinux)())?.trim();
  if (!identifier) throw new Error('The system has none');
  return identifier;
}

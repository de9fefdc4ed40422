import { execFile } from 'node:child_process';
import { chmod, mkdir, readFile } from 'node:fs/promises';
import { homedir } from 'node:os';
import path from 'node:path';
import { promisify } from 'node:util';

const NAME = 'Vornex POS';

function defaultUserData(platform: string, environment: NodeJS.ProcessEnv): string {
  const home = homedir();
  if (platform === 'win32') return path.join(environment.APPDATA ?? path.join(home, 'AppData', 'Roaming'), NAME);
  if (platform === 'darwin') return path.join(home, 'Library', 'Application Support', NAME);
  return path.join(environment.XDG_CONFIG_HOME ?? path.join(home, '.config'), NAME);
}

/** Users may have moved the folder; Windows and the Linux desktops write down where to. */
async function movedDownloads(platform: string): Promise<string | undefined> {
  if (platform === 'win32') {
    const key = 'HKCU\\Software\\Microsoft\\Windows\\CurrentVersion\\Explorer\\Shell Folders';
    const name = '{374DE290-123F-4565-9164-39C4925E467B}';
    const { stdout } = await promisify(execFile)('reg', ['query', key, '/v', name], { windowsHide: true });
    return /REG_SZ\s+(.+)/.exec(stdout)?.[1]?.trim();
  }
  if (platform === 'darwin') return undefined;
  const settings = await readFile(path.join(homedir(), '.config', 'user-dirs.dirs'), 'utf8');
  return /^XDG_DOWNLOAD_DIR="(.+)"/m.exec(settings)?.[1]?.replace('$HOME', homedir());
}

export async function findDownloads(platform: string = process.platform): Promise<string> {
  const moved = await movedDownloads(platform).catch(() => undefined);
  return path.resolve(moved ?? path.join(homedir(), 'Downloads'));
}

/** It holds the till's tokens: nobody else on the machine may look into it. */
export async function openUserData(
  chosen: string | undefined,
  platform: string = process.platform,
  environment: NodeJS.ProcessEnv = process.env,
): Promise<string> {
  const userData = path.resolve(chosen ?? defaultUserData(platform, environment));
  await mkdir(userData, { recursive: true, mode: 0o700 });
  await chmod(userData, 0o700);
  return userData;
}

/** Folders of the user data that are the host's alone: whoever could write there would have their own program run. */
export const HOST_FOLDERS = { versions: 'versions', browser: 'browser' };

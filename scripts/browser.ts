/*
 * Finds a browser or installs one, and gives back its path. One named in `TILL_BROWSER` or found
 * by `findBrowser` ends the search at once; otherwise the first package manager in the table that
 * can be started runs its commands in order, and `findBrowser` looks again.
 */
import { spawnSync } from 'node:child_process';
import { findBrowser } from '../desktop/shell/chromium/findBrowser';

/** How the usual systems install a browser that the till can use; Windows has one already. */
const INSTALLERS: [tool: string, commands: string[][]][] = [
  [
    'apt-get',
    [
      ['apt-get', 'update'],
      ['apt-get', 'install', '--yes', 'chromium'],
    ],
  ],
  ['dnf', [['dnf', 'install', '--assumeyes', 'chromium']]],
  ['pacman', [['pacman', '--sync', '--noconfirm', 'chromium']]],
  ['apk', [['apk', 'add', 'chromium']]],
  ['brew', [['brew', 'install', '--cask', 'chromium']]],
];

/**
 * `spawnSync` reports a program it can't start in `error` instead of throwing; the exit code isn't
 * looked at.
 */
const has = (tool: string) => !spawnSync(tool, ['--version'], { stdio: 'ignore' }).error;

const installed = (): string | undefined => {
  try {
    return process.env.TILL_BROWSER || findBrowser();
  } catch {
    return undefined;
  }
};

/** The browser on this machine; installs Chromium through the system's package manager when there is none. */
export function needBrowser(): string {
  const found = installed();
  if (found) return found;
  const [tool, commands] = INSTALLERS.find(([name]) => has(name)) ?? [];
  if (!tool || !commands) throw new Error('Install Chromium, Chrome or Edge first: the till is drawn by it');
  console.log(`There is no Chromium, Chrome or Edge on this machine. Installing Chromium with ${tool} ...`);
  // Homebrew refuses to run as root, so its command goes without `sudo` too.
  const isRoot = tool === 'brew' || process.getuid?.() === 0;
  for (const command of commands) {
    const [name = '', ...args] = isRoot ? command : ['sudo', ...command];
    const environment = { ...process.env, DEBIAN_FRONTEND: 'noninteractive' };
    const { status } = spawnSync(name, args, { stdio: 'inherit', env: environment });
    // `status` is null when the program couldn't be started, for instance where there is no
    // `sudo`, and that counts as a failure too.
    if (status !== 0)
      throw new Error(`"${[name, ...args].join(' ')}" failed. Install Chromium yourself, then try again.`);
  }
  // Called directly and not through `installed`, so that a browser still not found is an error for
  // the caller.
  return findBrowser();
}

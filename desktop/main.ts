import { spawn } from 'node:child_process';
import path from 'node:path';
import { fileURLToPath, pathToFileURL } from 'node:url';
import { appVersion } from '../src/core/constants/environment';
import { watchForCrashes } from './crashReports';
import { HOST_FOLDERS, openUserData } from './folders';
import type { Host } from './host';
import { claimTill } from './oneTill';
import { readSettings } from './settings';
import { startBrowser } from './shell/chromium/browserProcess';
import { prepareProfile } from './shell/chromium/preferences';
import { isInstallerEvent } from './startArguments';
import { showStartFailure } from './startFailure';
import { findNewerProgram, proveVersion } from './updates/versions';
import { zoomFor } from './zoom';

const args = process.argv.slice(2);
const settings = readSettings();

/** The program that was installed, which finds the newest by itself; on its own from now on. */
const startAgain = (next: string[]): void => {
  const [program = ''] = process.argv.slice(1);
  // On Windows it would have a console of its own, and whoever closes that ends the till.
  spawn(process.execPath, [program, ...next], { detached: true, stdio: 'ignore', windowsHide: true }).unref();
};

/** An update lies beside the till that was installed, and runs in its place. False when it can't. */
async function runNewer(userData: string): Promise<boolean> {
  const program = await findNewerProgram(userData, appVersion);
  if (!program || program === fileURLToPath(import.meta.url)) return false;
  return import(pathToFileURL(program).href).then(
    () => true,
    async (error) => {
      console.error('The update does not start:', error);
      // It can't say itself that it was tried.
      await proveVersion(userData, path.basename(path.join(program, '..', '..'))).catch(() => {});
      return false;
    },
  );
}

async function runTill(userData: string): Promise<void> {
  const missed: string[][] = [];
  let host: Host | undefined;
  const release = await claimTill(userData, args, (again) => (host ? host.startedAgain(again) : missed.push(again)));
  if (!release) return;

  const options = {
    executable: settings.browser,
    displays: settings.displays,
    profile: path.join(userData, HOST_FOLDERS.browser),
    zoomFor,
  };
  await prepareProfile(options.profile);
  // The browser takes longest to get ready: everything else is loaded meanwhile.
  const browser = startBrowser(options);
  const [{ startHost }, { createChromiumShell }] = await Promise.all([
    import('./startHost'),
    import('./shell/chromium/chromiumShell'),
  ]);
  host = await startHost({
    settings,
    args,
    userData,
    program: path.join(path.dirname(fileURLToPath(import.meta.url)), '..'),
    createShell: (service) => createChromiumShell(browser, options, service),
    end: (next) => {
      release();
      if (next) startAgain(next);
      process.exit();
    },
  });
  for (const again of missed) host.startedAgain(again);
  for (const signal of ['SIGINT', 'SIGTERM', 'SIGHUP'] as const) process.on(signal, () => void host?.quit());
}

async function start(): Promise<void> {
  if (isInstallerEvent(args)) return;
  const userData = await openUserData(settings.userData);
  if (!(await runNewer(userData))) await runTill(userData);
}

const report = watchForCrashes(settings.crashReports);
start().catch(async (error) => {
  await Promise.all([report(error), showStartFailure(error)]);
  process.exit(1);
});

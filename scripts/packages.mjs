// Runs before any package is there: nothing but Node.js itself may be imported here.
import { spawnSync } from 'node:child_process';
import { existsSync, readFileSync } from 'node:fs';

const LOCK = 'package-lock.json';
const INSTALLED = 'node_modules/.package-lock.json';

const packagesIn = (file) => (existsSync(file) ? JSON.parse(readFileSync(file, 'utf8')).packages : {});

/** Packages for other systems are never installed, and that's fine. */
function missingPackages() {
  const installed = packagesIn(INSTALLED);
  return Object.entries(packagesIn(LOCK)).filter(
    ([path, { version, optional }]) =>
      path !== '' && !optional && (installed[path]?.version !== version || !existsSync(path)),
  );
}

export function installPackages() {
  const missing = missingPackages();
  if (missing.length === 0) return;
  console.log(`Installing ${missing.length} npm packages ...`);
  // With packages there already, only what differs is fetched.
  const args = existsSync(INSTALLED) ? ['install', '--no-save'] : ['ci'];
  const { status } = spawnSync('npm', [...args, '--prefer-offline', '--no-audit', '--no-fund', '--loglevel=error'], {
    stdio: 'inherit',
    shell: process.platform === 'win32',
  });
  if (status !== 0) throw new Error('npm could not install the packages');
}

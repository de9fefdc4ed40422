import { execFileSync } from 'node:child_process';
import { mkdtemp, readFile, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, onTestFinished, test } from 'vitest';
import { dependencies } from '../package.json';

test('page and host are shipped with the license of every package, fonts and icons among them', async () => {
  const folder = await mkdtemp(join(tmpdir(), 'till-licenses-'));
  onTestFinished(() => rm(folder, { recursive: true }));
  execFileSync(process.execPath, ['scripts/licenses.mjs', folder]);

  const notice = await readFile(join(folder, 'page', 'LICENSES.txt'), 'utf8');
  expect(await readFile(join(folder, 'host', 'LICENSES.txt'), 'utf8')).toBe(notice);
  const sections = notice.split(`\n${'='.repeat(80)}\n`);
  // A package without a section gives an empty text, which then counts as bare too.
  const licenseOf = (name: string) => sections.find((section) => section.includes(`\n${name} `)) ?? '';
  const bare = Object.keys(dependencies).filter((name) => !/copyright|licensor/i.test(licenseOf(name)));
  expect(bare).toEqual([]);
});

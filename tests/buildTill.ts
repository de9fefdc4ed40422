import { execFileSync } from 'node:child_process';
import { mkdirSync, mkdtempSync, rmSync } from 'node:fs';
import type { TestProject } from 'vitest/node';
import { buildPage } from './buildPage';

declare module 'vitest' {
  interface ProvidedContext {
    /** The folder of the till as it is shipped, but for a handle that its page has for tests. */
    builtTill: string;
  }
}

/** Runs once before all end-to-end tests. Several runs may go on at the same time: each has a build of its own. */
export default async function buildTill(project: TestProject): Promise<() => void> {
  mkdirSync('dist', { recursive: true });
  const folder = mkdtempSync('dist/test-');
  await buildPage(`${folder}/page`, '/tests/page/entry.ts');
  execFileSync(process.execPath, ['desktop/build.mjs', folder], { stdio: 'inherit' });
  project.provide('builtTill', folder);
  return () => rmSync(folder, { recursive: true, force: true });
}

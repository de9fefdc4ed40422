import { execFileSync } from 'node:child_process';
import { mkdirSync, mkdtempSync, rmSync } from 'node:fs';
import { build } from 'vite';
import type { TestProject } from 'vitest/node';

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
  // The test runner's own setting would give a page for developers.
  const { NODE_ENV } = process.env;
  process.env.NODE_ENV = 'production';
  await build({
    logLevel: 'error',
    build: { outDir: `${folder}/page`, emptyOutDir: true },
    plugins: [
      {
        name: 'handle-for-tests',
        transformIndexHtml: {
          order: 'pre',
          handler: (html) => html.replace('/src/app/entry.ts', '/tests/page/entry.ts'),
        },
      },
    ],
  });
  execFileSync(process.execPath, ['desktop/build.mjs', folder], { stdio: 'inherit' });
  process.env.NODE_ENV = NODE_ENV;
  project.provide('builtTill', folder);
  return () => rmSync(folder, { recursive: true, force: true });
}

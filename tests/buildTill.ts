import { execFileSync } from 'node:child_process';
import { build } from 'vite';

/** The till as it is shipped, but for a handle that its page has for tests. */
const FOLDER = 'dist/test';
export const TEST_PAGE = `${FOLDER}/page`;
export const TEST_HOST = `${FOLDER}/host/main.mjs`;

/** Runs once before all end-to-end tests. */
export default async function buildTill(): Promise<void> {
  // The test runner's own setting would give a page for developers.
  const { NODE_ENV } = process.env;
  process.env.NODE_ENV = 'production';
  await build({
    logLevel: 'warn',
    build: { outDir: TEST_PAGE, emptyOutDir: true },
    plugins: [
      {
        name: 'handle-for-tests',
        transformIndexHtml: {
          order: 'pre',
          handler: (html) => html.replace('/src/app/entry.tsx', '/tests/page/entry.ts'),
        },
      },
    ],
  });
  execFileSync(process.execPath, ['desktop/build.mjs', FOLDER], { stdio: 'inherit' });
  process.env.NODE_ENV = NODE_ENV;
}

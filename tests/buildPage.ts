import { build } from 'vite';

/** Where the tests' page stands: the till's own, with a handle on its store. */
export const TEST_PAGE = 'dist/test-page';

/** Runs once before all end-to-end tests. */
export default async function buildPage(): Promise<void> {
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
}

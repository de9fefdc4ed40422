import { build } from 'vite';

/** Builds the page as it is shipped, but for the entry that adds a handle to it. */
export async function buildPage(folder: string, entry: string): Promise<void> {
  // A runner's own setting would give a page for developers.
  const { NODE_ENV } = process.env;
  process.env.NODE_ENV = 'production';
  await build({
    logLevel: 'error',
    build: { outDir: folder, emptyOutDir: true },
    plugins: [
      {
        name: 'handle-for-tests',
        transformIndexHtml: { order: 'pre', handler: (html) => html.replace('/src/app/entry.ts', entry) },
      },
    ],
  });
  process.env.NODE_ENV = NODE_ENV;
}

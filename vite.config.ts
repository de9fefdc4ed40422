import react from '@vitejs/plugin-react';
import type { Plugin } from 'vite';
import { defineConfig } from 'vitest/config';
import { contentPolicy } from './desktop/contentPolicy.ts';
import { usedIcons } from './scripts/usedIcons.ts';

const contentPolicyInHead: Plugin = {
  name: 'content-policy-in-head',
  // The development server brings scripts of its own into the page.
  apply: 'build',
  transformIndexHtml: () => [
    {
      tag: 'meta',
      attrs: { 'http-equiv': 'Content-Security-Policy', content: contentPolicy() },
      injectTo: 'head-prepend',
    },
  ],
};

/** The till's code comes while the page's first lines already ask the disk: they import it, which the browser can't foresee. */
const codeAhead: Plugin = {
  name: 'code-ahead',
  apply: 'build',
  transformIndexHtml: {
    order: 'post',
    handler: (_, { bundle = {} }) =>
      Object.values(bundle).flatMap((chunk) => {
        if (chunk.type !== 'chunk' || !chunk.facadeModuleId?.endsWith('src/app/till.tsx')) return [];
        const link = (rel: string, file: string) => ({
          tag: 'link',
          attrs: { rel, crossorigin: true, href: `/${file}` },
          injectTo: 'head' as const,
        });
        const styles = [...(chunk.viteMetadata?.importedCss ?? [])];
        return [link('modulepreload', chunk.fileName), ...styles.map((file) => link('stylesheet', file))];
      }),
  },
};

export default defineConfig({
  plugins: [react(), contentPolicyInHead, codeAhead, usedIcons],
  resolve: { tsconfigPaths: true },
  build: { outDir: 'dist/page', target: 'es2023', chunkSizeWarningLimit: 2000 },
  test: {
    include: ['{src,desktop,backoffice,scripts}/**/*.test.{ts,tsx}'],
    environment: 'node',
    // On a busy machine a screen full of buttons takes its time.
    testTimeout: 60_000,
    hookTimeout: 60_000,
    expect: { poll: { timeout: 20_000 } },
    setupFiles: ['tests/busyMachine.ts', 'tests/jsdomLayout.ts'],
  },
});

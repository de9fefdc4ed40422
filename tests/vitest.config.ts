import { defineConfig } from 'vitest/config';

export default defineConfig({
  resolve: { tsconfigPaths: true },
  test: {
    include: ['tests/**/*.test.ts'],
    environment: 'node',
    globalSetup: 'tests/buildTill.ts',
    testTimeout: 60_000,
    hookTimeout: 60_000,
    // Each file runs browsers of its own.
    maxWorkers: 3,
  },
});

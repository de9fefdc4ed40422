import react from '@vitejs/plugin-react';
import { defineConfig } from 'vitest/config';

export default defineConfig({
  plugins: [react()],
  resolve: { tsconfigPaths: true },
  build: { outDir: 'dist/page', target: 'es2023', chunkSizeWarningLimit: 2000 },
  test: {
    include: ['{src,desktop,backoffice,scripts}/**/*.test.{ts,tsx}'],
    environment: 'node',
  },
});

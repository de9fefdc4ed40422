// The till as it is shipped, in the folder "dist" or another one: npm run build -- folder
import { build } from 'vite';

const folder = process.argv[2] ?? 'dist';

await build({ logLevel: 'warn', build: { outDir: `${folder}/page`, emptyOutDir: true } });
// Both look for the folder in the same place.
await import('../desktop/build.mjs');
await import('./licenses.mjs');

// Runs a script written in TypeScript, after installing whatever packages it may need: node scripts/run.mjs start
import { mkdirSync, renameSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { fileURLToPath, pathToFileURL } from 'node:url';
import { installPackages } from './packages.mjs';

const [major] = process.versions.node.split('.');
if (Number(major) < 20) throw new Error(`Node.js 20 or newer is needed, this is ${process.version}`);

process.chdir(dirname(dirname(fileURLToPath(import.meta.url))));
const name = process.argv[2];
try {
  installPackages();
} catch (error) {
  console.error(error.message);
  if (name === 'test') console.log('\n0 passed, 1 failed');
  process.exit(1);
}

const { build } = await import('esbuild');
const outfile = join(process.cwd(), 'node_modules', '.cache', 'till', `${name}.mjs`);
// Another run may be about to load the same file: it appears as a whole.
const unfinished = `${outfile}.${process.pid}`;
mkdirSync(dirname(outfile), { recursive: true });
await build({
  entryPoints: [`scripts/${name}.ts`],
  outfile: unfinished,
  bundle: true,
  platform: 'node',
  format: 'esm',
  packages: 'external',
  logLevel: 'warning',
});
renameSync(unfinished, outfile);
await import(pathToFileURL(outfile).href);

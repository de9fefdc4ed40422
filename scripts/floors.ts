// Refuses what a feature uses of one that stands above it: see src/features/floors.ts.
import { readdirSync } from 'node:fs';
import { build } from 'esbuild';
import { floors } from '../src/features/floors';

const rooms = Object.values(floors).flatMap(Object.keys);
const roomOf = (file: string): string | undefined => file.match(/^src\/features\/([^/]+)\//)?.[1];

// The bundler leaves out what the types alone need, and finds each file as the built page does.
const entryPoints = readdirSync('src/features', { recursive: true, encoding: 'utf8' })
  .map((path) => `src/features/${path.replaceAll('\\', '/')}`)
  .filter((file) => /\.tsx?$/.test(file) && !/\.test\.|\/testing\//.test(file));
const { metafile } = await build({
  entryPoints,
  bundle: true,
  write: false,
  outdir: 'out',
  metafile: true,
  packages: 'external',
  external: ['@/core/*', '@/components/*', '@/translations/*'],
  format: 'esm',
  jsx: 'automatic',
  loader: { '.svg': 'empty' },
  logLevel: 'error',
});

const problems = new Set<string>();
for (const [file, { imports }] of Object.entries(metafile.inputs)) {
  const room = roomOf(file);
  if (!room) continue;
  if (!rooms.includes(room)) {
    problems.add(`src/features/${room} has no line in src/features/floors.ts`);
    continue;
  }
  for (const { path } of imports) {
    const used = roomOf(path);
    if (used && rooms.indexOf(used) > rooms.indexOf(room)) problems.add(`${file} uses ${path}, which stands above it`);
  }
}

for (const problem of problems) console.error(problem);
if (problems.size > 0) process.exitCode = 1;

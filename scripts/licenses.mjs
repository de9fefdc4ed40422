// Lays the licenses of all packages in the till beside its page and its host: node scripts/licenses.mjs [folder]
import { existsSync, mkdirSync, readdirSync, readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';

const folder = process.argv[2] ?? 'dist';
const readJson = (file) => (existsSync(file) ? JSON.parse(readFileSync(file, 'utf8')) : {});

/** Some packages name their license only; most licenses want to be there in full. */
function standardText(path, license) {
  const { author = readJson(join(path, 'info.json')).author } = readJson(join(path, 'package.json'));
  const text = readFileSync(`scripts/licenses/${license}.txt`, 'utf8');
  return text.replace('{holder}', () => author?.name ?? author ?? 'its authors');
}

function textOf(path, license) {
  const files = readdirSync(path).filter((file) => /^(un)?licen[sc]e|^copying|^notice/i.test(file));
  const texts = files.map((file) => readFileSync(join(path, file), 'utf8'));
  return (texts.join('\n') || standardText(path, license)).replaceAll('\r', '').trim();
}

/** Many packages share one text. */
const packagesByText = new Map();
for (const [path, { dev, version, license }] of Object.entries(readJson('package-lock.json').packages)) {
  // Packages for other systems aren't installed.
  if (path === '' || dev || !existsSync(path)) continue;
  const text = textOf(path, license);
  const name = `${path.replace(/.*node_modules\//, '')} ${version}`;
  packagesByText.set(text, [...(packagesByText.get(text) ?? []), name]);
}

const sections = [...packagesByText].map(([text, names]) => `${names.join('\n')}\n\n${text}\n`);
const notice = `The till is made with the packages below, under these licenses.\n\n${sections.join(`\n${'='.repeat(80)}\n\n`)}`;
for (const part of ['page', 'host']) {
  mkdirSync(join(folder, part), { recursive: true });
  writeFileSync(join(folder, part, 'LICENSES.txt'), notice);
}

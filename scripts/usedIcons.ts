import { readdirSync, readFileSync } from 'node:fs';
import { createRequire } from 'node:module';
import { join } from 'node:path';
import subsetFont from 'subset-font';
import type { Plugin } from 'vite';

const require = createRequire(import.meta.url);

/** Each icon set's name in the page's styles, and its files. */
const SETS = {
  'MaterialIcons-Regular': 'MaterialIcons',
  Ionicons: 'Ionicons',
  MaterialDesignIcons: 'MaterialCommunityIcons',
};

/** Every text in the sources that could be the name of an icon. */
function findNames(folder: string): Set<string> {
  const files = readdirSync(folder, { recursive: true, encoding: 'utf8' }).filter((file) =>
    /(?<!test)\.tsx?$/.test(file),
  );
  const texts = files.flatMap((file) => [
    ...readFileSync(join(folder, file), 'utf8').matchAll(/['"](?:\w+\/)?([a-z][a-z0-9-]*)['"]/g),
  ]);
  return new Set(texts.map(([, name = '']) => name));
}

const usedOf = (glyphs: Record<string, number>): Record<string, number> => {
  const names = findNames('src');
  return Object.fromEntries(Object.entries(glyphs).filter(([name]) => names.has(name)));
};

function makeFont(file: string): Promise<Buffer> {
  const codes = Object.values(usedOf(require(`react-native-vector-icons/glyphmaps/${file}.json`)));
  const whole = readFileSync(require.resolve(`react-native-vector-icons/Fonts/${file}.ttf`));
  return subsetFont(whole, String.fromCodePoint(...codes), { targetFormat: 'woff2' });
}

/** The icon fonts have 10,000 pictures in 2 MB, their lists 300 KB. The page has the few hundred that its sources name. */
export const smallIconFonts: Plugin = {
  name: 'small-icon-fonts',
  apply: 'build',
  enforce: 'pre',
  async load(id) {
    if (id.includes('/glyphmaps/')) return JSON.stringify(usedOf(require(id)));
    if (!id.endsWith('/icons/iconFiles.ts')) return null;
    const files = Object.entries(SETS).map(async ([family, file]) => {
      const reference = this.emitFile({ type: 'asset', name: `${file}.woff2`, source: await makeFont(file) });
      return `'${family}': import.meta.ROLLUP_FILE_URL_${reference}`;
    });
    return `export const iconFiles = { ${(await Promise.all(files)).join()} };`;
  },
};

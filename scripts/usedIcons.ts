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

async function makeFont(file: string, names: Set<string>) {
  const glyphs: Record<string, number> = require(`react-native-vector-icons/glyphmaps/${file}.json`);
  const codes = Object.entries(glyphs).flatMap(([name, code]) => (names.has(name) ? [code] : []));
  const whole = readFileSync(require.resolve(`react-native-vector-icons/Fonts/${file}.ttf`));
  const source = await subsetFont(whole, String.fromCodePoint(...codes), { targetFormat: 'woff2' });
  return { source, unicodeRange: codes.map((code) => `U+${code.toString(16)}`).join() };
}

/** The icon fonts have 10,000 pictures in 2 MB. The page starts with the few hundred that its sources name. */
export const smallIconFonts: Plugin = {
  name: 'small-icon-fonts',
  apply: 'build',
  enforce: 'pre',
  async load(id) {
    if (!id.endsWith('/icons/usedIcons.ts')) return null;
    const names = findNames('src');
    const fonts = Object.entries(SETS).map(async ([family, file]) => {
      const { source, unicodeRange } = await makeFont(file, names);
      const reference = this.emitFile({ type: 'asset', name: `${file}.woff2`, source });
      return `{ family: '${family}', unicodeRange: '${unicodeRange}', url: import.meta.ROLLUP_FILE_URL_${reference} }`;
    });
    return `export const usedIcons = [${(await Promise.all(fonts)).join()}];`;
  },
};

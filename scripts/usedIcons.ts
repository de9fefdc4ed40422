import { readdirSync, readFileSync } from 'node:fs';
import { createRequire } from 'node:module';
import { join } from 'node:path';
import type { Plugin } from 'vite';
import type { Picture } from '../src/components/icons/glyphs';

interface IconSet {
  width: number;
  icons: Record<string, { body: string; hidden?: boolean }>;
  /** Further names of the same pictures. */
  aliases: Record<string, { parent: string }>;
}

const PAGE_MODULE = 'virtual:icons';

const require = createRequire(import.meta.url);
const readSet = (name: string): IconSet => require(`@iconify-json/${name}/icons.json`);
const own = <T>(table: Record<string, T>, name: string): T | undefined =>
  Object.hasOwn(table, name) ? table[name] : undefined;

function pictureIn({ width, icons, aliases }: IconSet, name: string): Picture | undefined {
  const icon = own(icons, own(aliases, name)?.parent ?? name);
  return icon && !icon.hidden ? { width, body: icon.body } : undefined;
}

/** "close", or with its set: "Ionicons/close". Without one it is a Material Icon, else an Ionicon, else a Material Design Icon. */
export function findPicture(name: string): Picture | undefined {
  const [, set, glyph = ''] = /^(?:(.*)\/)?(.*)$/.exec(name) ?? [];
  return (
    (!set || set === 'MaterialIcons' ? pictureIn(readSet('ic'), `baseline-${glyph}`) : undefined) ??
    (!set || set === 'Ionicons' ? pictureIn(readSet('ion'), glyph) : undefined) ??
    pictureIn(readSet('mdi'), glyph)
  );
}

/** Every text in the sources that could be the name of an icon. */
function findNames(folder: string): Set<string> {
  const files = readdirSync(folder, { recursive: true, encoding: 'utf8' }).filter((file) =>
    /(?<!test)\.tsx?$/.test(file),
  );
  const texts = files.flatMap((file) => [
    ...readFileSync(join(folder, file), 'utf8').matchAll(/['"]((?:\w+\/)?[a-z][a-z0-9-]*)['"]/g),
  ]);
  return new Set(texts.map(([, name = '']) => name));
}

/** The icon sets have 20,000 pictures in 9 MB. The page has the few hundred that its sources name. */
export const usedIcons: Plugin = {
  name: 'used-icons',
  resolveId: (id) => (id === PAGE_MODULE ? id : null),
  load(id) {
    if (id !== PAGE_MODULE) return null;
    const pictures = [...findNames('src')].map((name) => [name, findPicture(name)]);
    return `export default ${JSON.stringify(Object.fromEntries(pictures))}`;
  },
};

import ionicons from 'react-native-vector-icons/glyphmaps/Ionicons.json';
import communityIcons from 'react-native-vector-icons/glyphmaps/MaterialCommunityIcons.json';
import materialIcons from 'react-native-vector-icons/glyphmaps/MaterialIcons.json';

type Glyph = keyof typeof materialIcons | keyof typeof ionicons | keyof typeof communityIcons;
type IconSet = 'MaterialIcons' | 'Ionicons' | 'MaterialDesignIcons' | 'MaterialCommunityIcons';

/** "close", or with the set it comes from: "MaterialDesignIcons/cog-outline". */
export type IconName = Glyph | `${IconSet}/${Glyph}`;

const UNKNOWN = communityIcons['help-box'];

function codeIn(table: Record<string, number>, glyph: string): number | undefined {
  return Object.hasOwn(table, glyph) ? table[glyph] : undefined;
}

function find(name: string): { fontFamily: string; code: number } {
  const [first = '', second] = name.split('/');
  const set = second === undefined ? undefined : first;
  const glyph = second || first;
  const material = !set || set === 'MaterialIcons' ? codeIn(materialIcons, glyph) : undefined;
  if (material) return { fontFamily: 'MaterialIcons-Regular', code: material };
  const ionicon = !set || set === 'Ionicons' ? codeIn(ionicons, glyph) : undefined;
  if (ionicon) return { fontFamily: 'Ionicons', code: ionicon };
  return { fontFamily: 'MaterialDesignIcons', code: codeIn(communityIcons, glyph) ?? UNKNOWN };
}

const found = new Map<string, { fontFamily: string; character: string }>();

/** The font and the character that draw an icon: Material Icons first, then Ionicons, then Material Design Icons. */
export function glyphOf(name: string): { fontFamily: string; character: string } {
  let glyph = found.get(name);
  if (!glyph) {
    const { fontFamily, code } = find(name);
    glyph = { fontFamily, character: String.fromCodePoint(code) };
    found.set(name, glyph);
  }
  return glyph;
}

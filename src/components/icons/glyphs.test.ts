/*
 * Checks which font and character an icon name leads to, with or without its set in front, against
 * the icon package's own glyph maps.
 */
import ionicons from 'react-native-vector-icons/glyphmaps/Ionicons.json';
import communityIcons from 'react-native-vector-icons/glyphmaps/MaterialCommunityIcons.json';
import materialIcons from 'react-native-vector-icons/glyphmaps/MaterialIcons.json';
import { expect, test } from 'vitest';
import { glyphOf } from './glyphs';

// Objects inherit 'constructor', so a careless lookup would find a function; the help box is
// expected instead. 'MaterialIcons/pencil-outline' shows that another set may step in.
test.each([
  ['close', 'MaterialIcons-Regular', materialIcons.close],
  ['Ionicons/close', 'Ionicons', ionicons.close],
  ['receipt-outline', 'Ionicons', ionicons['receipt-outline']],
  ['delete-outline', 'MaterialIcons-Regular', materialIcons['delete-outline']],
  ['MaterialDesignIcons/cog-outline', 'MaterialDesignIcons', communityIcons['cog-outline']],
  ['MaterialIcons/pencil-outline', 'MaterialDesignIcons', communityIcons['pencil-outline']],
  ['constructor', 'MaterialDesignIcons', communityIcons['help-box']],
])('the icon %s comes from %s', (name, fontFamily, code) => {
  expect(glyphOf(name)).toEqual({ fontFamily, character: String.fromCodePoint(code) });
});

import ionicons from 'react-native-vector-icons/Fonts/Ionicons.ttf?url';
import communityIcons from 'react-native-vector-icons/Fonts/MaterialCommunityIcons.ttf?url';
import materialIcons from 'react-native-vector-icons/Fonts/MaterialIcons.ttf?url';
import { usedIcons } from './usedIcons';

const WHOLE_FONTS = { 'MaterialIcons-Regular': materialIcons, Ionicons: ionicons, MaterialDesignIcons: communityIcons };

function declare(family: string, url: string, descriptors?: FontFaceDescriptors): void {
  document.fonts.add(new FontFace(family, `url(${url})`, { display: 'block', ...descriptors }));
}

/** Of two faces with the same character the later one draws it, so the big files are read only for an icon that no source names. */
export function declareIconFonts(): void {
  for (const [family, url] of Object.entries(WHOLE_FONTS)) declare(family, url);
  for (const { family, url, unicodeRange } of usedIcons) declare(family, url, { unicodeRange });
}

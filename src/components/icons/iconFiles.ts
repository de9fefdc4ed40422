import ionicons from 'react-native-vector-icons/Fonts/Ionicons.ttf?url';
import communityIcons from 'react-native-vector-icons/Fonts/MaterialCommunityIcons.ttf?url';
import materialIcons from 'react-native-vector-icons/Fonts/MaterialIcons.ttf?url';

/** The file of each icon font. The built page has small ones in their place, with just the icons that the sources name. */
export const iconFiles: Readonly<Record<string, string>> = {
  'MaterialIcons-Regular': materialIcons,
  Ionicons: ionicons,
  MaterialDesignIcons: communityIcons,
};

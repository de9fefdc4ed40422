import pictures from 'virtual:icons';
import type materialIcons from '@iconify-json/ic/icons.json';
import type ionicons from '@iconify-json/ion/icons.json';
import type communityIcons from '@iconify-json/mdi/icons.json';

type NameIn<Set extends { icons: object; aliases: object }> = keyof Set['icons'] | keyof Set['aliases'];
/** Material Icons come in five styles; the till's are the filled ones. */
type Filled<Name> = Name extends `baseline-${infer Glyph}` ? Glyph : never;
type Glyph = Filled<NameIn<typeof materialIcons>> | NameIn<typeof ionicons> | NameIn<typeof communityIcons>;
type IconSet = 'MaterialIcons' | 'Ionicons' | 'MaterialDesignIcons' | 'MaterialCommunityIcons';

/** "close", or with the set it comes from: "MaterialDesignIcons/cog-outline". */
export type IconName = Glyph | `${IconSet}/${Glyph}`;

export interface Picture {
  /** The drawing is a square of this width. */
  width: number;
  /** SVG in the colour of the text around it. */
  body: string;
}

export const pictureOf = (name: IconName): Picture | undefined => pictures[name] ?? pictures['help-box'];

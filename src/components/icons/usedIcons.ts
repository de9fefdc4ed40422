export interface SmallFont {
  family: string;
  url: string;
  /** The characters it has. */
  unicodeRange: string;
}

/** The built page finds small fonts here, with just the icons that the sources name. */
export const usedIcons: readonly SmallFont[] = [];

/*
 * Registers each icon font with the document under its family name.
 */
import { iconFiles } from './iconFiles';

export function declareIconFonts(): void {
  for (const [family, url] of Object.entries(iconFiles)) {
    document.fonts.add(new FontFace(family, `url(${url})`, { display: 'block' }));
  }
}

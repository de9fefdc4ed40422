/*
 * Gives the background image and the text colour that go with a picture. A picture is either a
 * number for one of the built-in patterns, which are drawn as SVG data URLs when the module loads,
 * or a PNG in base64.
 */
import type { TableMedia } from '../types';

/** A small tile that repeats itself without a seam. */
const tile = (ground: string, line: string, path: string): string =>
  `data:image/svg+xml,${encodeURIComponent(
    `<svg xmlns="http://www.w3.org/2000/svg" width="400" height="400"><defs><pattern id="t" width="40" height="40" patternUnits="userSpaceOnUse"><rect width="40" height="40" fill="${ground}"/><path d="${path}" fill="none" stroke="${line}" stroke-width="1.5"/></pattern></defs><rect width="400" height="400" fill="url(#t)"/></svg>`,
  )}`;

const PLANKS = 'M0 0H40M0 20H40M12 0V20M30 20V40';
const TILES = 'M0 0H40M0 0V40';
/**
 * Each wave leaves the tile at the height at which it came in, such as from 0 8 to 40 8, so that
 * neighbouring tiles join.
 */
const GRAIN = 'M0 8Q10 4 20 8T40 8M0 22Q10 26 20 22T40 22M0 34Q10 31 20 34T40 34';

/** By the number that the back office has for them. The first four are dark. */
const TEXTURES: Readonly<Record<number, string>> = {
  1: tile('#4e342e', '#3e2723', PLANKS),
  2: tile('#37474f', '#263238', TILES),
  3: tile('#5d4037', '#4a2f27', GRAIN),
  4: tile('#424242', '#303030', GRAIN),
  5: tile('#e0c097', '#cda978', PLANKS),
  6: tile('#eceff1', '#cfd8dc', TILES),
  7: tile('#d7ccc8', '#bcaaa4', GRAIN),
  8: tile('#c8e6c9', '#a5d6a7', TILES),
  9: tile('#fff3e0', '#ffe0b2', PLANKS),
};

/**
 * Has to be kept in step with the table above: a dark texture that is missing here would get black
 * text.
 */
const DARK_TEXTURES = new Set([1, 2, 3, 4]);

/**
 * A texture number goes before the image data. A number that has no texture gives undefined, and
 * with it no image.
 */
export function getBackgroundImage(picture: TableMedia | undefined): string | undefined {
  if (!picture) return undefined;
  const { predefinedTextureId, imageBase64 } = picture;
  return predefinedTextureId ? TEXTURES[predefinedTextureId] : `data:image/png;base64, ${imageBase64}`;
}

/**
 * A picture without a texture number looks up 0, which isn't in the set, so text on a PNG is black
 * whatever the image shows.
 */
export const getTextColorForTable = (picture: TableMedia | undefined): string =>
  DARK_TEXTURES.has(picture?.predefinedTextureId ?? 0) ? '#fff' : '#000';

/*
 * Checks how pictures become dots and how dots become printer commands. The helpers encode real
 * PNGs from lists of pixels, so the tests pass through decoding, dithering and packing together.
 */
import { PNG } from 'pngjs';
import { expect, it } from 'vitest';
import { rasterCommands, rasterOf } from './raster';

type Pixel = [red: number, green: number, blue: number, alpha: number];
const BLACK: Pixel = [0, 0, 0, 255];
const WHITE: Pixel = [255, 255, 255, 255];
const CLEAR: Pixel = [0, 0, 0, 0];
const grey = (value: number): Pixel => [value, value, value, 255];

const pictureOf = (width: number, rows: readonly Pixel[][]): string => {
  const png = new PNG({ width, height: rows.length });
  png.data = Buffer.from(rows.flat(2));
  return PNG.sync.write(png).toString('base64');
};

/**
 * Stands for a shell that can't scale. `rasterOf` then succeeds only if the PNG already has the
 * wanted size, which `rasterFrom` sees to.
 */
const scalesNothing = { scalePicture: async () => null };
const rasterFrom = (width: number, rows: readonly Pixel[][], tail = '') =>
  rasterOf({ imageBase64: pictureOf(width, rows) + tail, width, height: rows.length }, scalesNothing);

// The leftmost dot is the highest bit: black at places 0 and 4 gives 0b1000_1000. Black at place 3
// would be 0x10, which is replaced by 0x20, so that dot moves one place to the left.
it.each<[string, Pixel[], number[]]>([
  ['what is clear is paper', [BLACK, WHITE, CLEAR, CLEAR, BLACK], [0b1000_1000]],
  ['the first grey that prints', [grey(127)], [0x80]],
  ['the last grey that does not', [grey(128)], [0]],
  ['a dot that a printer would take for a question', [WHITE, WHITE, WHITE, BLACK], [0x20]],
  ['nine dots fill a second byte', [...Array<Pixel>(8).fill(WHITE), BLACK], [0, 0x80]],
])('%s', async (_, row, dots) => {
  // The quote added after the base64 text must be stripped before decoding.
  expect([...(await rasterFrom(row.length, [row], '"')).dots]).toEqual(dots);
});

it('makes a grey of as many black dots as it is dark', async () => {
  // A quarter dark means about 1024 black dots among 64 * 64 = 4096; the comparison allows a share
  // of up to 0.05 more or less.
  const [side, dark] = [64, 0.25];
  const row = Array.from({ length: side }, () => grey(255 * (1 - dark)));
  const { dots } = await rasterFrom(side, Array(side).fill(row));
  const black = dots.reduce((sum, byte) => sum + byte.toString(2).replaceAll('0', '').length, 0);
  expect(black / side ** 2).toBeCloseTo(dark, 1);
});

it('prints a long receipt in pieces that a printer can hold', () => {
  const commands = rasterCommands({ width: 576, height: 2500, dots: new Uint8Array(72 * 2500).fill(7) });
  const header = (rows: number) => [0x1d, 0x76, 0x30, 0, 72, 0, rows & 255, rows >> 8];
  // A row of 576 dots is 72 bytes, so the second header follows 8 bytes of header and 1024 rows.
  // The 2500 rows split into 1024, 1024 and 452, the last written low byte first as 196 and 1.
  const second = 8 + 72 * 1024;
  expect([...commands.subarray(0, 9)]).toEqual([...header(1024), 7]);
  expect([...commands.subarray(second, second + 8)]).toEqual(header(1024));
  expect([...commands.subarray(2 * second, 2 * second + 8)]).toEqual(header(452));
  expect(commands.length).toBe(3 * 8 + 72 * 2500);
});

it('refuses what is no picture', async () => {
  const request = { imageBase64: Buffer.from('no picture').toString('base64') };
  await expect(rasterOf(request, scalesNothing)).rejects.toThrow('Could not decode receipt PNG for ePOS printing');
});

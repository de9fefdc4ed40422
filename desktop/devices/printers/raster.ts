import { PNG } from 'pngjs';
import type { ImagePrint } from '../../bridge/records';
import type { Shell } from '../../shell/shell';

/** Dots across the paper of the usual printers. */
const PAPER = 576;

export interface Raster {
  width: number;
  height: number;
  /** Eight dots a byte, row by row; a set bit prints black. */
  dots: Uint8Array;
}

type Scaling = Pick<Shell, 'scalePicture'>;

const dotsOf = (given: number | undefined): number => Math.max(1, Math.floor(given ?? PAPER));

function readPng(picture: Buffer): PNG | null {
  try {
    return PNG.sync.read(picture);
  } catch {
    return null;
  }
}

async function readPicture({ imageBase64, width, height }: ImagePrint, shell: Scaling): Promise<PNG> {
  const picture = Buffer.from(imageBase64.trim().replace(/"$/, ''), 'base64');
  const wanted = { width: dotsOf(width), height: dotsOf(height) };
  const given = readPng(picture);
  if (given?.width === wanted.width && given.height === wanted.height) return given;
  const scaled = await shell.scalePicture(picture, wanted.width, wanted.height);
  const fitted = scaled && readPng(Buffer.from(scaled));
  if (!fitted) throw new Error('Could not decode receipt PNG for ePOS printing');
  return fitted;
}

/** What a pixel looks like on white paper: 0 for black, 255 for white. */
function greyOf(pixels: Uint8Array, at: number): number {
  const [red = 0, green = 0, blue = 0, alpha = 0] = pixels.subarray(at, at + 4);
  const light = 0.29891 * red + 0.58661 * green + 0.11448 * blue;
  return Math.trunc((255 * ((light * alpha) / 255 + 255 - alpha)) / 255);
}

/** A printer takes this byte for the beginning of a question about its state. */
const DATA_LINK_ESCAPE = 0x10;
const ITS_NEIGHBOUR = 0x20;

/** Makes greys of black dots: what a dot is too dark or too light goes to the dots that follow, in sixteenths. */
function dither(pixels: Uint8Array, width: number, height: number): Uint8Array {
  const rowBytes = Math.ceil(width / 8);
  const dots = new Uint8Array(rowBytes * height);
  const below = new Int32Array(width);
  for (let y = 0; y < height; y += 1) {
    let [right, belowRight] = [0, 0];
    for (let x = 0; x < width; x += 1) {
      const grey = greyOf(pixels, (y * width + x) * 4) + Math.floor(((below[x] ?? 0) + right) / 16);
      const isBlack = grey < 128;
      const error = isBlack ? grey : grey - 255;
      if (x > 0) below[x - 1] = (below[x - 1] ?? 0) + error;
      below[x] = 7 * error + belowRight;
      [right, belowRight] = [5 * error, 3 * error];
      if (isBlack) dots[y * rowBytes + (x >> 3)] = (dots[y * rowBytes + (x >> 3)] ?? 0) | (0x80 >> (x % 8));
    }
  }
  return dots.map((byte) => (byte === DATA_LINK_ESCAPE ? ITS_NEIGHBOUR : byte));
}

/** A picture as a receipt printer draws it, in the size that was asked for. */
export async function rasterOf(request: ImagePrint, shell: Scaling): Promise<Raster> {
  const { data, width, height } = await readPicture(request, shell);
  return { width, height, dots: dither(data, width, height) };
}

/** More rows than the memory of some printers holds. */
const BAND = 1024;

/** The commands that print it. */
export function rasterCommands({ width, height, dots }: Raster): Uint8Array {
  const rowBytes = Math.ceil(width / 8);
  const bands: Uint8Array[] = [];
  for (let from = 0; from < height; from += BAND) {
    const rows = Math.min(BAND, height - from);
    bands.push(Uint8Array.of(0x1d, 0x76, 0x30, 0, rowBytes & 0xff, rowBytes >> 8, rows & 0xff, rows >> 8));
    bands.push(dots.subarray(from * rowBytes, (from + rows) * rowBytes));
  }
  return Buffer.concat(bands);
}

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
function greyOf(red: number, green: number, blue: number, alpha: number): number {
  const light = 0.29891 * red + 0.58661 * green + 0.11448 * blue;
  return Math.trunc((255 * ((light * alpha) / 255 + 255 - alpha)) / 255);
}

/** A printer takes this byte for the beginning of a question about its state. */
const DATA_LINK_ESCAPE = 0x10;
const ITS_NEIGHBOUR = 0x20;

/**
 * Makes greys of black dots: what a dot is too dark or too light goes to the dots that follow, in sixteenths. A receipt
 * has a million dots, and the host has other devices to answer: nothing is made for a single one.
 */
function dither(pixels: Buffer, width: number, height: number): Uint8Array {
  const rowBytes = Math.ceil(width / 8);
  const dots = new Uint8Array(rowBytes * height);
  const below = new Int32Array(width + 1);
  let at = 0;
  for (let y = 0; y < height; y += 1) {
    let right = 0;
    let belowRight = 0;
    let byte = 0;
    for (let x = 0; x < width; x += 1, at += 4) {
      const grey = greyOf(
        pixels[at] as number,
        pixels[at + 1] as number,
        pixels[at + 2] as number,
        pixels[at + 3] as number,
      );
      const value = grey + Math.floor(((below[x + 1] as number) + right) / 16);
      const isBlack = value < 128;
      const error = isBlack ? value : value - 255;
      // The first place takes what would fall beside the paper.
      below[x] = (below[x] as number) + error;
      below[x + 1] = 7 * error + belowRight;
      right = 5 * error;
      belowRight = 3 * error;
      if (isBlack) byte |= 0x80 >> (x & 7);
      if ((x & 7) === 7 || x === width - 1) {
        dots[y * rowBytes + (x >> 3)] = byte === DATA_LINK_ESCAPE ? ITS_NEIGHBOUR : byte;
        byte = 0;
      }
    }
  }
  return dots;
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

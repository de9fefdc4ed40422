import { PNG } from 'pngjs';
import decode from 'qr/decode.js';
import { create } from 'qrcode';

const COMMAND = Buffer.of(0x1d, 0x28, 0x6b);
const LEVELS = { 48: 'L', 49: 'M', 50: 'Q', 51: 'H' } as const;
/** Around a code the paper stays white. */
const MARGIN = 4;

/** What a printer was told of one code. */
interface Ordered {
  dotSize: number;
  level: 'L' | 'M' | 'Q' | 'H';
  data: Buffer;
}

/** A paper with the code in its middle, as wide as the roll. */
function draw({ dotSize, level, data }: Ordered, rollWidth: number) {
  const { modules } = create([{ data, mode: 'byte' }], { errorCorrectionLevel: level });
  const width = modules.size * dotSize;
  if (width > rollWidth) throw new Error(`The code is ${width} dots wide, the roll ${rollWidth}`);
  const [left, top] = [Math.floor((rollWidth - width) / 2), MARGIN * dotSize];
  const size = { width: rollWidth, height: width + 2 * top };
  const pixels = Buffer.alloc(size.width * size.height * 4, 0xff);
  for (let y = 0; y < width; y += 1) {
    for (let x = 0; x < width; x += 1) {
      const isDark = modules.get(Math.floor(y / dotSize), Math.floor(x / dotSize));
      if (isDark) pixels.fill(0, ((y + top) * size.width + x + left) * 4, ((y + top) * size.width + x + left) * 4 + 3);
    }
  }
  return { ...size, data: pixels };
}

/** What a scanner reads on a paper from a roll of so many dots: 576 on one of 80 mm, 384 on one of 58 mm. */
export function scan(job: Buffer, rollWidth: number): string[] {
  const ordered: Ordered = { dotSize: 3, level: 'L', data: Buffer.alloc(0) };
  const read: string[] = [];
  for (let at = job.indexOf(COMMAND); at >= 0; at = job.indexOf(COMMAND, at + 1)) {
    const [kind, what] = [job[at + 6], job[at + 7] ?? 0];
    if (kind === 0x43) ordered.dotSize = what;
    else if (kind === 0x45) ordered.level = LEVELS[what as keyof typeof LEVELS];
    else if (kind === 0x50) ordered.data = job.subarray(at + 8, at + 5 + job.readUInt16LE(at + 3));
    else if (kind === 0x51) read.push(decode(draw(ordered, rollWidth)));
  }
  return read;
}

const PICTURE = Buffer.of(0x1d, 0x76, 0x30);

/** What a scanner reads on a paper that was printed as a picture. */
export function scanPicture(job: Buffer): string {
  const rows: Buffer[] = [];
  let rowBytes = 0;
  for (let at = job.indexOf(PICTURE); at >= 0; at = job.indexOf(PICTURE, at + rows.length * rowBytes)) {
    rowBytes = job.readUInt16LE(at + 4);
    for (let row = 0; row < job.readUInt16LE(at + 6); row += 1) {
      rows.push(job.subarray(at + 8 + row * rowBytes, at + 8 + (row + 1) * rowBytes));
    }
  }
  const isDark = (dot: number, row = rows[Math.floor(dot / 8 / rowBytes)]) =>
    ((row?.[Math.floor(dot / 8) % rowBytes] ?? 0) & (0x80 >> (dot % 8))) !== 0;
  const data = Buffer.alloc(rows.length * rowBytes * 8 * 4, 0xff);
  for (let dot = 0; dot < data.length / 4; dot += 1) if (isDark(dot)) data.fill(0, dot * 4, dot * 4 + 3);
  return decode({ width: rowBytes * 8, height: rows.length, data });
}

/** As many dots of a phone's camera see a display from a metre away. */
const SEEN_WIDTH = 400;

/** What a phone reads on a display that it is held a metre away from. */
export function scanFromAfar(screenshot: Buffer): string {
  const { width, height, data } = PNG.sync.read(screenshot);
  const step = width / SEEN_WIDTH;
  const size = { width: SEEN_WIDTH, height: Math.floor(height / step) };
  const seen = Buffer.alloc(size.width * size.height * 4, 0xff);
  const lightOf = (x: number, y: number): number => {
    const [left, top, right, bottom] = [x, y, x + 1, y + 1].map((place) => Math.floor(place * step)) as [
      number,
      number,
      number,
      number,
    ];
    let light = 0;
    for (let row = top; row < bottom; row += 1) {
      for (let column = left; column < right; column += 1) light += data[(row * width + column) * 4] ?? 0;
    }
    return light / ((right - left) * (bottom - top));
  };
  for (let y = 0; y < size.height; y += 1) {
    for (let x = 0; x < size.width; x += 1) {
      const at = (y * size.width + x) * 4;
      seen.fill(Math.round(lightOf(x, y)), at, at + 3);
    }
  }
  return decode({ ...size, data: seen });
}

import { open } from 'node:fs/promises';
import systemPath from 'node:path';
import type { PageAnswer, PageRequest } from '../shell/shell';
import type { PlatformPath } from './insideFolder';
import { isInside } from './insideFolder';

const CONTENT_TYPES = new Map([
  ['.mp4', 'video/mp4'],
  ['.webm', 'video/webm'],
  ['.ogg', 'video/ogg'],
  ['.mov', 'video/quicktime'],
  ['.avi', 'video/x-msvideo'],
  ['.jpg', 'image/jpeg'],
  ['.jpeg', 'image/jpeg'],
  ['.png', 'image/png'],
  ['.gif', 'image/gif'],
  ['.webp', 'image/webp'],
  ['.svg', 'image/svg+xml'],
  ['.bmp', 'image/bmp'],
]);

const forbidden: PageAnswer = { status: 403, headers: {}, body: 'Forbidden' };
const notFound: PageAnswer = { status: 404, headers: {}, body: 'Not found' };

/** The decoded way to the file; null when its percent signs make no sense. */
function filePath(url: URL, path: PlatformPath): string | null {
  try {
    const decoded = decodeURIComponent(url.pathname);
    return path.resolve(path === systemPath.win32 ? decoded.replace(/^\//, '') : decoded);
  } catch {
    return null;
  }
}

/** First and last byte; null without a range that can be read. */
function readRange(header: string | undefined, size: number): [start: number, end: number] | null {
  const [, start, end] = /^bytes=(\d+)-(\d*)(?:,|$)/.exec(header ?? '') ?? [];
  return start === undefined ? null : [Number(start), end ? Math.min(Number(end), size - 1) : size - 1];
}

async function readPart(file: string, request: PageRequest, largestPart: number | undefined): Promise<PageAnswer> {
  const handle = await open(file);
  try {
    const { size } = await handle.stat();
    const range = readRange(request.headers.range, size) ?? (largestPart ? [0, size - 1] : null);
    const [start, last] = range ?? [0, size - 1];
    const end = largestPart ? Math.min(last, start + largestPart - 1) : last;
    if (range && (start >= size || end < start)) return notFound;
    const body = Buffer.alloc(end - start + 1);
    await handle.read(body, 0, body.length, start);
    return {
      status: range ? 206 : 200,
      headers: {
        'Content-Type': CONTENT_TYPES.get(systemPath.extname(file).toLowerCase()) ?? 'application/octet-stream',
        'Content-Length': String(body.length),
        'Accept-Ranges': 'bytes',
        ...(range && { 'Content-Range': `bytes ${start}-${end}/${size}` }),
      },
      body,
    };
  } finally {
    await handle.close();
  }
}

interface Options {
  /** Bytes; larger files are answered in parts of this size. */
  largestPart?: number;
  path?: PlatformPath;
}

/** Serves "app-file://local/…", a file below the user-data folder by its absolute path. */
export async function answerAppFile(
  folder: string,
  request: PageRequest,
  { largestPart, path = systemPath }: Options = {},
): Promise<PageAnswer> {
  const url = new URL(request.url);
  if (url.host !== 'local') return forbidden;
  const file = filePath(url, path);
  if (file !== null && !isInside(folder, file, path)) return forbidden;
  try {
    if (file) return await readPart(file, request, largestPart);
  } catch {
    // Missing, a folder, or locked: to the page it is all the same.
  }
  console.warn(`app-file protocol: file not found: ${file ?? url.pathname}`);
  return notFound;
}

import systemPath from 'node:path';

/** `path`, `path.win32` or `path.posix`. */
export type PlatformPath = typeof systemPath.posix;

/** Both absolute. The folder itself counts; case doesn't on Windows. */
export function isInside(folder: string, file: string, path: PlatformPath = systemPath): boolean {
  const way = path.relative(folder, file);
  return way !== '..' && !way.startsWith(`..${path.sep}`) && !path.isAbsolute(way);
}

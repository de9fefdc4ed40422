export interface Release {
  version: string;
  /** Where the package lies, as seen from the list. */
  file: string;
  /** Of the package, in hexadecimal digits: SHA-1 or SHA-256. */
  hash: string;
  size: number;
}

const PACKAGE = /^(?:[\w.-]+-)?(\d+\.\d+\.\d+(?:\.\d+)?)-full\.nupkg$/;
const HASH = /^(?:[0-9a-f]{40}|[0-9a-f]{64})$/i;

/** Below 0 when `a` is the older. */
export function compareVersions(a: string, b: string): number {
  const [left, right] = [a, b].map((version) => version.split('.').map(Number)) as [number[], number[]];
  const place = [0, 1, 2, 3].find((index) => (left[index] ?? 0) !== (right[index] ?? 0)) ?? 0;
  return (left[place] ?? 0) - (right[place] ?? 0);
}

/** A line of the feed's list: hash, package, size. Null for what isn't a whole package with all three. */
function readLine(line: string): Release | null {
  const [hash = '', file = '', size = ''] = line.trim().split(/\s+/);
  const version = PACKAGE.exec(file)?.[1];
  return version && HASH.test(hash) && /^\d+$/.test(size) ? { version, file, hash, size: Number(size) } : null;
}

export function newestRelease(list: string): Release | null {
  const releases = list
    .replace(/^\uFEFF/, '')
    .split('\n')
    .map(readLine);
  return releases.filter((release) => !!release).sort((a, b) => compareVersions(b.version, a.version))[0] ?? null;
}

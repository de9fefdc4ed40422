import { appendFileSync, existsSync, mkdirSync, readFileSync, renameSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import type { Change } from './tables';
import { Tables } from './tables';

/**
 * Tables that live in a folder: each change is on the disk before the request that made it is answered. The file is one
 * line a change; it is written anew, without what has been overtaken, whenever the back office starts.
 */
export function tablesIn(folder: string): Tables {
  mkdirSync(folder, { recursive: true, mode: 0o700 });
  const file = join(folder, 'tables.jsonl');
  const tables = new Tables((change) => appendFileSync(file, `${JSON.stringify(change)}\n`));
  if (!existsSync(file)) return tables;
  for (const change of readChanges(file)) tables.apply(change, false);
  const fresh = `${file}.new`;
  writeFileSync(fresh, [...tables.changes()].map((change) => `${JSON.stringify(change)}\n`).join(''), { mode: 0o600 });
  renameSync(fresh, file);
  return tables;
}

/** Whoever was killed while writing leaves half a line at the end; that change was never answered. */
function readChanges(file: string): Change[] {
  const lines = readFileSync(file, 'utf8').split('\n');
  lines.pop();
  return lines.map((line) => JSON.parse(line) as Change);
}

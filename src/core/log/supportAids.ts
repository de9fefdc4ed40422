import { loggerService } from './appLogger';

/** For whoever looks after a till with the browser's console open. */
export async function readDirContent(): Promise<void> {
  const log = loggerService();
  if (log) console.table(await log.getDirectoryContent());
}

export async function readFileContent(name: string): Promise<void> {
  const log = loggerService();
  if (log) console.log(await log.getFileContent(name));
}

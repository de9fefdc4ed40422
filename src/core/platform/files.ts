import { PLAYED_FILES } from '../../../desktop/addresses';
import type { HostApi } from '../../../desktop/bridge/hostApi';
import type {
  DownloadResult,
  FileDownload,
  FileEntry,
  FileUpload,
  UploadResult,
} from '../../../desktop/bridge/records';
import { hostApi } from './hostApi';

/** "base64" for bytes; anything else means text. */
type Encoding = 'utf8' | 'base64';

function onHost<T>(run: (files: HostApi['filesystem']) => Promise<T>): Promise<T> {
  return hostApi ? run(hostApi.filesystem) : Promise.reject(new Error('Filesystem API not available'));
}

const folder = (): string | null => hostApi?.appDirectory ?? null;

/** For a film or sound whose "app-file" address a player would break off on; other addresses stay as they are. */
export const playableAddress = (address: string): string => address.replace(/^app-file:\/\/local(?=\/)/, PLAYED_FILES);

/** Puts a file where a plain browser keeps its downloads. */
export function saveDownload(content: Blob, fileName: string): void {
  const link = document.createElement('a');
  link.href = URL.createObjectURL(content);
  link.download = fileName;
  link.click();
  // The browser reads it after the press.
  setTimeout(() => URL.revokeObjectURL(link.href), 60_000);
}

/** The till's files on the disk. Handhelds tell several folders apart; on the desktop each is the user-data folder. */
export const hostFileSystem = {
  get ExternalDirectoryPath() {
    return folder();
  },
  get DocumentDirectoryPath() {
    return folder();
  },
  get DownloadDirectoryPath() {
    return folder();
  },
  get TemporaryDirectoryPath() {
    return folder();
  },
  get CachesDirectoryPath() {
    return folder();
  },
  get MainBundlePath() {
    return folder();
  },
  stat: (path: string): Promise<FileEntry> => onHost((files) => files.stat(path)),
  exists: async (path: string): Promise<boolean> => (await hostApi?.filesystem.exists(path)) ?? false,
  writeFile: (path: string, contents: string, encoding: Encoding = 'utf8'): Promise<void> =>
    onHost((files) => files.writeFile(path, contents, encoding)),
  appendFile: (path: string, contents: string, encoding: Encoding = 'utf8'): Promise<void> =>
    onHost((files) => files.appendFile(path, contents, encoding)),
  readFile: (path: string, encoding: Encoding = 'utf8'): Promise<string> =>
    onHost((files) => files.readFile(path, encoding)),
  readDir: async (path: string): Promise<FileEntry[]> => (await hostApi?.filesystem.readDir(path)) ?? [],
  mkdir: (path: string, options: object = {}): Promise<void> => onHost((files) => files.mkdir(path, options)),
  unlink: (path: string): Promise<void> => onHost((files) => files.unlink(path)),
  moveFile: (from: string, to: string): Promise<void> => onHost((files) => files.moveFile(from, to)),
  uploadFiles: (request: FileUpload): { promise: Promise<UploadResult> } => ({
    promise: onHost((files) => files.uploadFiles(request)),
  }),
  downloadFile: ({ fromUrl, toFile, headers = {} }: FileDownload): { promise: Promise<DownloadResult> } => ({
    promise: onHost((files) => files.downloadFile({ fromUrl, toFile, headers })),
  }),
};

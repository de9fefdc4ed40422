export interface UploadRequest {
  toUrl: string;
  files: { name: string; filename: string; filepath: string; filetype: string }[];
  method?: string;
  headers: Record<string, string>;
}

export interface UploadResult {
  statusCode: number;
  headers?: unknown;
  body?: string;
}

/** Where the log's files lie: in the host's folder, or in the browser's own storage. */
export interface LogFiles {
  /** The folder as people may read it, without a slash at its end. */
  folder: string;
  exists(path: string): Promise<boolean>;
  mkdir(path: string): Promise<void>;
  stat(path: string): Promise<{ size?: number }>;
  appendFile(path: string, text: string): Promise<void>;
  moveFile(from: string, to: string): Promise<void>;
  readDir(path: string): Promise<{ name: string; size?: number }[]>;
  readFile(path: string): Promise<string>;
  unlink(path: string): Promise<void>;
  uploadFiles(request: UploadRequest): { promise: Promise<UploadResult> };
}

import { http } from '@/core/api/http';
import type { Clock, TimerId } from '@/core/utils/clock';
import { systemClock } from '@/core/utils/clock';
import type { UploadRequest, UploadResult } from './LogFiles';

/** A large file may take long; one that stands still is given up. */
const STILL_TIME_LIMIT = 120_000;

/** Sends files as one form, as the host does for a till that has one. */
export async function uploadFromPage(
  { toUrl, files, method = 'PUT', headers }: UploadRequest,
  read: (path: string) => Promise<string>,
  clock: Clock = systemClock,
): Promise<UploadResult> {
  const form = new FormData();
  for (const file of files) {
    form.append(file.name, new Blob([await read(file.filepath)], { type: file.filetype }), file.filename);
  }
  const still = new AbortController();
  let timer: TimerId | null = null;
  const moved = (): void => {
    clock.clearTimeout(timer);
    timer = clock.setTimeout(() => still.abort(), STILL_TIME_LIMIT);
  };
  moved();
  try {
    const answer = await http.request<string>({
      url: toUrl,
      method,
      headers,
      data: form,
      signal: still.signal,
      responseType: 'text',
      onUploadProgress: moved,
      onDownloadProgress: moved,
      validateStatus: () => true,
    });
    return { statusCode: answer.status, body: answer.data };
  } finally {
    clock.clearTimeout(timer);
  }
}

import { getApiBaseUrl } from '@/core/api/baseUrl';
import { messageOf } from '@/core/api/errors';
import { getTokenFromSession } from '@/core/api/tokens';
import { loggerService } from '@/core/log/appLogger';
import type { LoggerService } from '@/core/log/LoggerService';
import { dayOfLogFile } from '@/core/log/logFileNames';
import { perStore } from '@/core/store/holder';
import { getLogFileRequests } from '../api';
import type { LogFilesRequest } from '../types';

/** Several places ask for the requests; each is answered once at a time. */
const underWay = perStore(() => new Set<number>());

const dayOf = (date: string): string => date.slice(0, 10);

async function wantedFiles(log: LoggerService, { startDate, endDate }: LogFilesRequest): Promise<string[]> {
  const names = (await log.getDirectoryContent()).map(({ name }) => name);
  return names.filter((name) => {
    const day = dayOfLogFile(name);
    return day !== null && day >= dayOf(startDate) && day <= dayOf(endDate);
  });
}

async function send(log: LoggerService, request: LogFilesRequest): Promise<void> {
  const names = await wantedFiles(log, request);
  if (names.length === 0) return log.info('Upload Log Files: NO files to upload found!');
  const token = await getTokenFromSession();
  if (!token) return;
  const answer = await log.uploadFiles({
    toUrl: `${getApiBaseUrl()}Log/UpdateCashpointLogFile`,
    method: 'PUT',
    headers: {
      requestId: String(request.requestId),
      Authorization: `Bearer ${token}`,
      contentType: 'multipart/form-data',
    },
    files: names.map((name) => ({ name: 'files', filename: name, filepath: log.pathOf(name), filetype: 'txt' })),
  });
  if (answer.statusCode !== 200) log.info(`POS log file upload failed: ${JSON.stringify(answer, null, 2)}`);
}

export async function uploadLogFiles(request: LogFilesRequest): Promise<void> {
  const log = loggerService();
  const busy = underWay();
  if (!log || busy.has(request.requestId)) return;
  busy.add(request.requestId);
  try {
    await log.whileNothingIsWritten(() => send(log, request));
  } catch (error) {
    log.info(`Uploading log files failed:${messageOf(error)}`);
  } finally {
    busy.delete(request.requestId);
  }
}

/** Sends the back office the log files that it asks for, if any. Failures disturb nobody. */
export async function checkLogFilesRequests(): Promise<void> {
  try {
    await Promise.all((await getLogFileRequests()).map(uploadLogFiles));
  } catch (error) {
    console.debug('No log files were asked for:', error);
  }
}

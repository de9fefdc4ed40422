import dayjs from 'dayjs';
import { getApiBaseUrl } from '@/core/api/baseUrl';
import { communicate } from '@/core/api/communicate';
import { messageOf } from '@/core/api/errors';
import { getTokenFromSession } from '@/core/api/tokens';
import { loggerService } from '@/core/log/appLogger';
import type { LoggerService } from '@/core/log/LoggerService';
import { dayOfLogFile } from '@/core/log/logFileNames';
import { perStore } from '@/core/store/holder';
import type { LogFilesRequest } from '../types';

/** Several places ask for the requests; each is answered once at a time. */
const underWay = perStore(() => new Set<number>());

async function getLogFileRequests(): Promise<LogFilesRequest[]> {
  const { data } = await communicate<LogFilesRequest[] | null>({ url: 'Log/CashpointLogFile' });
  return data.data ?? [];
}

/** The files go by this till's own days, whichever zone the moment comes in. */
const dayOf = (date: string): string => dayjs(date).format('YYYY-MM-DD');

async function wantedFiles(log: LoggerService, { startDate, endDate }: LogFilesRequest): Promise<string[]> {
  const names = (await log.getDirectoryContent()).map(({ name }) => name);
  return names.filter((name) => {
    const day = dayOfLogFile(name);
    return day !== null && day >= dayOf(startDate) && day <= dayOf(endDate);
  });
}

async function send(log: LoggerService, request: LogFilesRequest): Promise<boolean> {
  const names = await wantedFiles(log, request);
  if (names.length === 0) {
    log.info('Upload Log Files: NO files to upload found!');
    return false;
  }
  const token = await getTokenFromSession();
  if (!token) return false;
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
  const isSent = answer.statusCode >= 200 && answer.statusCode < 300;
  if (!isSent) log.info(`POS log file upload failed: ${JSON.stringify(answer, null, 2)}`);
  return isSent;
}

/** Gives whether the files have arrived, or are on their way already. */
async function uploadLogFiles(request: LogFilesRequest): Promise<boolean> {
  const log = loggerService();
  const busy = underWay();
  if (!log) return false;
  if (busy.has(request.requestId)) return true;
  busy.add(request.requestId);
  try {
    return await log.whileNothingIsWritten(() => send(log, request));
  } catch (error) {
    log.info(`Uploading log files failed:${messageOf(error)}`);
    return false;
  } finally {
    busy.delete(request.requestId);
  }
}

/** Sends the back office the log files that it asks for, if any. Failures disturb nobody who doesn't ask how it went. */
export async function checkLogFilesRequests(): Promise<'notAskedFor' | 'sent' | 'failed'> {
  try {
    const requests = await getLogFileRequests();
    if (requests.length === 0) return 'notAskedFor';
    return (await Promise.all(requests.map(uploadLogFiles))).every(Boolean) ? 'sent' : 'failed';
  } catch (error) {
    console.debug('No log files were asked for:', messageOf(error));
    return 'failed';
  }
}

/*
 * Fetches a file with the session's token and stores it by one of two routes, the host's file
 * system or the browser. Both routes take the same arguments and report an HTTP status, so the
 * check for 200 stands in one place. A failure on the way is logged, shown as a toast and thrown
 * again, so callers must still handle the rejection.
 */
import { addPosErrorLog } from '@/core/log/appLogger';
import { saveDownload } from '@/core/platform/files';
import { hostApi } from '@/core/platform/hostApi';
import { isWeb } from '@/core/platform/platform';
import { showToaster } from '@/core/toaster/toaster';
import { bareFileName } from '@/core/utils/fileNames';
import { getApiBaseUrl } from './baseUrl';
import { messageOf } from './errors';
import { getTokenFromSession } from './tokens';

type Download = (from: string, headers: { Authorization: string }, fileName: string) => Promise<number>;

const toDesktop: Download = async (fromUrl, headers, fileName) => {
  if (!hostApi?.filesystem || !hostApi.downloadsDirectory) {
    throw new Error("The host's file-system interface is unavailable");
  }
  const toFile = `${hostApi.downloadsDirectory}/${fileName}`;
  return (await hostApi.filesystem.downloadFile({ fromUrl, toFile, headers })).statusCode;
};

/** A plain browser keeps downloads where it always does. */
const toBrowser: Download = async (from, headers, fileName) => {
  const answer = await fetch(from, { headers });
  // The body of a refusal is never saved as if it were the file; the caller turns the status into
  // an error.
  if (!answer.ok) return answer.status;
  saveDownload(await answer.blob(), fileName);
  return answer.status;
};

async function download(path: string, fileName: string): Promise<void> {
  const token = await getTokenFromSession();
  if (!token) throw new Error('Unable to download file, token missing');
  // Without a host API outside the web the desktop route is still chosen, and its own check then
  // throws.
  const save = hostApi || !isWeb ? toDesktop : toBrowser;
  const headers = { Authorization: `Bearer ${token}` };
  // The name becomes part of a path in toDesktop, so it is reduced here first. 'March list.pdf' is
  // stored as 'March_list.pdf'.
  const statusCode = await save(getApiBaseUrl() + path, headers, bareFileName(fileName).replaceAll(' ', '_'));
  if (statusCode !== 200) throw new Error(`File download failed with StatusCode=${statusCode}`);
}

/** Puts a file of the back office into the downloads folder, and says how it went. */
export async function downloadProtectedFile(path: string, fileName: string): Promise<void> {
  try {
    await download(path, fileName);
  } catch (error) {
    void addPosErrorLog(`Failed to download file: ${error}`);
    showToaster('labels.payment.failedToGetPdf', { type: 'error' });
    throw error instanceof Error ? error : new Error(messageOf(error));
  }
  showToaster('labels.payment.pdfSavedToDownloads', { type: 'success' });
}

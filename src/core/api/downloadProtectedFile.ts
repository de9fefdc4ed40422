import { addPosErrorLog } from '@/core/log/appLogger';
import { hostApi } from '@/core/platform/hostApi';
import { showToaster } from '@/core/toaster/toaster';
import { bareFileName } from '@/core/utils/fileNames';
import { getApiBaseUrl } from './baseUrl';
import { messageOf } from './errors';
import { getTokenFromSession } from './tokens';

async function download(path: string, fileName: string): Promise<void> {
  const token = await getTokenFromSession();
  if (!token) throw new Error('Unable to download file, token missing');
  if (!hostApi?.filesystem || !hostApi.downloadsDirectory) {
    throw new Error("The host's file-system interface is unavailable");
  }
  const { statusCode } = await hostApi.filesystem.downloadFile({
    fromUrl: getApiBaseUrl() + path,
    toFile: `${hostApi.downloadsDirectory}/${bareFileName(fileName).replaceAll(' ', '_')}`,
    headers: { Authorization: `Bearer ${token}` },
  });
  if (statusCode !== 200) throw new Error(`File download failed with StatusCode=${statusCode}`);
}

/** Puts a file of the back office into the downloads folder of the desktop, and says how it went. */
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

import { showToaster } from '@/core/toaster/toaster';
import { checkLogFilesRequests } from '@/features/logs/operations/logFileRequests';

/** For somebody who is on the phone with support, and waits for a sign. */
export async function sendLogsToSupport(): Promise<void> {
  const result = await checkLogFilesRequests();
  if (result === 'sent') showToaster('labels.posActions.logsSent', { type: 'success' });
  else if (result === 'failed') showToaster('labels.posActions.logsNotSent', { type: 'error' });
  else showToaster('labels.posActions.logsNotAskedFor');
}

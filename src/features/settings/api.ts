import { communicate } from '@/core/api/communicate';
import { getQueryStringFromObject } from '@/core/utils/lists';

/** Whether the back office holds newer data than a till with that row version. */
export async function isUpdateNeeded(maxRowVer: number, signal: AbortSignal): Promise<boolean> {
  const getParams = getQueryStringFromObject({ maxRowVer });
  const answer = await communicate<{ updateNeeded?: boolean }>({
    url: 'DataUpdate/CheckUpdate',
    getParams,
    options: { signal },
    disableLogging: true,
  });
  return answer.data.data.updateNeeded === true;
}

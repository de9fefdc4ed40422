import { communicate } from '@/core/api/communicate';
import { fetchData } from '@/core/api/fetchData';
import { ModuleId } from '@/core/constants/moduleIds';
import { addPosErrorLog } from '@/core/log/appLogger';
import type { RootState } from '@/core/store/state';
import type { ThunkAction } from '@/core/store/thunk';
import { isModuleActive } from '@/features/config/selectors';

/** All other data wait for it. */
const LONGEST_WAIT = 10_000;

/** Whether the partner's guests can check in here. A partner who doesn't answer keeps no data from the till. */
export const loadForusCRMStatus = (): ThunkAction<Promise<void>> => async (dispatch, getState) => {
  if (!isModuleActive(getState(), ModuleId.forusCRM)) {
    dispatch({ type: 'LOAD_FORUS_CRM_STATUS_SUCCESS', forusCRMStatus: false });
    return;
  }
  try {
    const { data } = await communicate<boolean>({ url: 'Forus/Status', options: { timeout: LONGEST_WAIT } });
    dispatch({ type: 'LOAD_FORUS_CRM_STATUS_SUCCESS', forusCRMStatus: !!data.data });
  } catch (error) {
    void addPosErrorLog(`The partner's app did not answer: ${error}`);
    dispatch({ type: 'LOAD_FORUS_CRM_STATUS_FAIL' });
  }
};

/** A code that the partner's app shows: they all begin alike. */
export function isPartnerCode({ clientCards, config }: RootState, code: string): boolean {
  const prefix = config.forusConfigs.paymentReferencePrefix?.textValue;
  return clientCards.isForusCRMEnabled && !!prefix && code.startsWith(prefix);
}

/** A guest who has checked in with the partner's app. */
export interface CheckIn {
  id: number | string;
  label: string;
  paymentReference: string;
}

export const handleGetForusCheckIns = async (): Promise<CheckIn[]> =>
  (await fetchData<CheckIn[] | null>('Forus/Checkins')) ?? [];

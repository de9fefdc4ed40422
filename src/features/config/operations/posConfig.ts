/*
 * Loads the settings of this cashpoint in two forms, as a list and as a record by keyword, and
 * saves single ones. Both loads throw on an empty answer before their success action. The record
 * form also gathers the statistics questions and, where needed, the service charge entry, and
 * hands everything over in one action, so a failure on the way stores no settings.
 */
import { fetchData, sendData } from '@/core/api/fetchData';
import { recordsByKey } from '@/core/data/records';
import type { ThunkAction } from '@/core/store/thunk';
import { byKeyword } from '../rules/byKeyword';
import { POS_CONFIG_KEYWORDS } from '../settings';
import type { PosConfigEntry, PosConfigV2 } from '../types';
import { loadStatisticsConfig } from './loadStatisticsConfig';
import { fetchSection, settings } from './sections';

const EMPTY = 'API returned empty PosConfigs';

/** The list form, with keywords in upper case. */
export const loadPosConfig = (): ThunkAction<Promise<void>> => async (dispatch) => {
  const answer = await fetchData('Config/PosConfig');
  if (!answer) throw new Error(EMPTY);
  const data = settings(answer, 'Config/PosConfig');
  dispatch({ type: 'LOAD_POS_CONFIG_SUCCESS', data });
};

async function withServiceChargeAsTax(settings: PosConfigV2): Promise<PosConfigV2> {
  // A missing, null or 0 product id means there is no service charge product, and the second
  // request is spared. With an id of 57 the entry is fetched.
  if (!settings.serviceTaxProductId?.intValue) return settings;
  // If the section has no such entry, {} stands in, so the setting is present but without a value.
  const { serviceChargeAsTax = {} } = byKeyword(await fetchSection('VX4000', ['serviceChargeAsTax']));
  return { ...settings, serviceChargeAsTax };
}

/** The settings by the keywords that this till knows. */
export const loadPosConfigV2 = (): ThunkAction<Promise<void>> => async (dispatch) => {
  const answer = await sendData('post', 'Config/GetPosConfig', { keywords: POS_CONFIG_KEYWORDS });
  if (!answer) throw new Error(EMPTY);
  // Awaited before the success action: a rejection here ends the whole load.
  const statisticsConfig = await dispatch(loadStatisticsConfig());
  const data = await withServiceChargeAsTax(recordsByKey<PosConfigEntry>({})(answer, 'Config/GetPosConfig'));
  dispatch({ type: 'LOAD_POS_CONFIG_V2_SUCCESS', data, statisticsConfig });
};

/** Saves one setting of this cashpoint and gives it as the back office keeps it. */
export const setPosConfig =
  (entry: PosConfigEntry, keyword = entry.keyword): ThunkAction<Promise<PosConfigEntry>> =>
  async (dispatch) => {
    const stored = await sendData<PosConfigEntry>('post', 'Config/AddOrUpdateCashpointConfig', entry);
    // The keyword given by the caller wins over the stored one. Saving an entry spelled
    // 'AUTOLOGOFF' with 'autoLogOff' as the second argument dispatches it under the latter, while
    // the returned entry keeps the back office's spelling.
    dispatch({ type: 'Config/SET_POS_CONFIG_SUCCESS', posConfig: { ...stored, keyword } });
    return stored;
  };

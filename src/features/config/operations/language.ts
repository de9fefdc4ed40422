import { LANGUAGE_CODES } from '@/core/constants/codes';
import type { ThunkAction } from '@/core/store/thunk';
import { getPosConfig } from '@/core/utils/config';
import { setLanguage } from '@/translations/setLanguage';
import type { PosConfigEntry, PosConfigV2 } from '../types';

const isKnown = (code: string): code is keyof typeof LANGUAGE_CODES => Object.hasOwn(LANGUAGE_CODES, code);

/** The back office names languages by three letters; one that the till doesn't speak changes nothing. */
const speak =
  (code: string | null | undefined): ThunkAction =>
  (dispatch) => {
    if (code && isKnown(code)) dispatch(setLanguage(LANGUAGE_CODES[code]));
  };

export const setLanguageFromConfig = (list: readonly PosConfigEntry[] | null | undefined): ThunkAction =>
  speak(list && getPosConfig(list, 'NATIONALLANG').textValue);

export const setLanguageFromConfigV2 = (settings: PosConfigV2): ThunkAction => speak(settings.nationalLang?.textValue);

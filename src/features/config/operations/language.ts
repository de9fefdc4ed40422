import { LANGUAGE_CODES } from '@/core/constants/codes';
import type { ThunkAction } from '@/core/store/thunk';
import { setLanguage } from '@/translations/setLanguage';
import { setting } from '../settings';

const isKnown = (code: string): code is keyof typeof LANGUAGE_CODES => Object.hasOwn(LANGUAGE_CODES, code);

/** The screens speak the company's language. The back office names it by three letters; one that the till doesn't speak changes nothing. */
export const setLanguageFromConfig = (): ThunkAction => (dispatch, getState) => {
  const code = setting(getState(), 'nationalLang');
  if (isKnown(code)) dispatch(setLanguage(LANGUAGE_CODES[code]));
};

import type { ThunkAction } from '@/core/store/thunk';
import { LANGUAGES } from '@/translations/languages';
import { setLanguage } from '@/translations/setLanguage';

/** The screens speak the language of whoever is at the till, or English where the till doesn't know it. */
export const applyUserLanguage =
  (code: string | null | undefined): ThunkAction =>
  (dispatch) => {
    dispatch(setLanguage(LANGUAGES.find((language) => language === code) ?? 'en'));
  };

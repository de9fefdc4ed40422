/*
 * Keeps in the store which language the screens speak, so that components can follow it.
 */
import { createReducer, withFields } from '@/core/store/reducer';
import type { TranslationsState } from './types';

const initial: TranslationsState = { currentLanguage: 'en' };

export const translationsReducer = createReducer(initial, {
  // Only the state changes here; `setLanguage` has already switched the texts and dates.
  SET_LANGUAGE: (state, { language }) => withFields(state, { currentLanguage: language }),
});

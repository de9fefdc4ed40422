import type { Language } from './languages';

export interface TranslationsState {
  /** The language that the screens speak; receipts and tickets have their own. */
  currentLanguage: Language;
}

declare module '@/core/store/actions' {
  interface Actions {
    SET_LANGUAGE: { language: Language };
  }
}

declare module '@/core/store/state' {
  interface RootState {
    translations: TranslationsState;
  }
}

import { useSyncExternalStore } from 'react';
import { i18n, translate } from './translate';

const listen = (changed: () => void): (() => void) => i18n.onChange(changed);
const version = (): number => i18n.version;

/** `translate` for a component, drawn again when the language changes. */
export function useTranslate(): typeof translate {
  useSyncExternalStore(listen, version);
  return translate;
}

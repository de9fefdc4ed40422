import { useSyncExternalStore } from 'react';
import { i18n, translate } from './translate';

const listen = (changed: () => void): (() => void) => i18n.onChange(changed);

let spoken = { version: i18n.version, translate };

/** A new function after each change, so that what was worked out with the last one is worked out again. */
function current(): typeof translate {
  if (spoken.version !== i18n.version) {
    spoken = { version: i18n.version, translate: (key, ...values) => translate(key, ...values) };
  }
  return spoken.translate;
}

/** `translate` for a component, drawn again when the language changes or its texts arrive. */
export const useTranslate = (): typeof translate => useSyncExternalStore(listen, current);

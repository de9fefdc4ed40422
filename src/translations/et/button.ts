/*
 * Estonian labels for general buttons, checked against the button section of FinishedTranslation.
 */
import type { FinishedTranslation } from '../key';

/**
 * delete and backspace both begin with 'Kustuta', but backspace names the last character as the
 * thing removed.
 */
export const button: FinishedTranslation['button'] = {
  yes: 'Jah',
  no: 'Ei',
  confirm: 'Kinnita',
  cancel: 'Loobu',
  save: 'Salvesta',
  edit: 'Muuda',
  back: 'Tagasi',
  close: 'Sulge',
  next: 'Edasi',
  clearAll: 'Tühjenda',
  apply: 'Rakenda',
  delete: 'Kustuta',
  show: 'Näita',
  hide: 'Peida',
  continue: 'Jätka',
  add: 'Lisa',
  tryAgain: 'Proovi uuesti',
  backspace: 'Kustuta viimane märk',
  keyboard: 'Klaviatuur',
};

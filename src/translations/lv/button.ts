/*
 * Latvian captions for common buttons.
 */
import type { FinishedTranslation } from '../key';

/**
 * backspace says that it deletes the last character, while delete is the bare verb.
 */
export const button: FinishedTranslation['button'] = {
  yes: 'Jā',
  no: 'Nē',
  confirm: 'Apstiprināt',
  cancel: 'Atcelt',
  save: 'Saglabāt',
  edit: 'Labot',
  back: 'Atpakaļ',
  close: 'Aizvērt',
  next: 'Tālāk',
  clearAll: 'Notīrīt visu',
  apply: 'Piemērot',
  delete: 'Dzēst',
  show: 'Rādīt',
  hide: 'Paslēpt',
  continue: 'Turpināt',
  add: 'Pievienot',
  tryAgain: 'Mēģināt vēlreiz',
  backspace: 'Dzēst pēdējo rakstzīmi',
  keyboard: 'Tastatūra',
};

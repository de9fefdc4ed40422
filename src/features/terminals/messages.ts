import { i18n } from '@/translations/translate';

/** What a terminal says: a translation's key, or a text that is shown as it is. */
export const terminalText = (message: string): string =>
  message.startsWith('labels.') ? i18n.t(message, { code: '' }).trim() : message;

import { showToaster } from '@/core/toaster/toaster';
import { i18n } from '@/translations/translate';

/** What a terminal says: a translation's key, or a text that is shown as it is. */
export const terminalText = (message: string): string =>
  message.startsWith('labels.') ? i18n.t(message, { code: '' }).trim() : message;

/** For what somebody has asked a terminal beside a payment. The code helps whoever is called about it. */
export function showTerminalError(message: string, code?: number): void {
  if (!message) return;
  const text = message.startsWith('labels.') ? i18n.t(message, { code: code ? `(${code})` : '' }).trim() : message;
  showToaster(text, { type: 'error', disableTranslate: true });
}

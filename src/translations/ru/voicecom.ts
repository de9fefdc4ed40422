/*
 * Russian texts for the connection to Voicecom, from connecting to being cut off.
 * `connectionFailedWithError` adds the cause as it is passed, so that part may be in another
 * language.
 */
import type { FinishedTranslation } from '../key';

export const voicecom: FinishedTranslation['voicecom'] = {
  connectionFailed: 'Не удалось подключиться к Voicecom. Попробуйте ещё раз.',
  connectToService: 'Подключиться к Voicecom',
  connectingToService: 'Подключение к Voicecom',
  connectionEstablished: 'Voicecom подключён',
  reconnectingToService: 'Повторное подключение к Voicecom',
  disconnectedAndReconnect: 'Voicecom отключён. Подключитесь снова.',
  connectionFailedWithError: 'Не удалось подключиться к Voicecom: %{errorMessage}',
};

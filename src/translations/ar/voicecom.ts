/*
 * Arabic wording for the states of the Voicecom connection: connecting, connected, lost,
 * reconnecting and failed.
 */
import type { FinishedTranslation } from '../key';

/**
 * connectionFailedWithError gives the reason in %{errorMessage}, while connectionFailed suggests a
 * retry.
 */
export const voicecom: FinishedTranslation['voicecom'] = {
  connectionFailed: 'تعذّر الاتصال بخدمة Voicecom. أعد المحاولة.',
  connectToService: 'الاتصال بخدمة Voicecom',
  connectingToService: 'جارٍ الاتصال بخدمة Voicecom',
  connectionEstablished: 'تم الاتصال بخدمة Voicecom',
  reconnectingToService: 'جارٍ الاتصال بخدمة Voicecom من جديد',
  disconnectedAndReconnect: 'انقطع الاتصال بخدمة Voicecom. اتصل من جديد.',
  connectionFailedWithError: 'تعذّر الاتصال بخدمة Voicecom: %{errorMessage}',
};

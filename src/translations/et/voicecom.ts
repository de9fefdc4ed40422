/*
 * Estonian texts for connecting to Voicecom, from the first try to a lost connection.
 */
import type { FinishedTranslation } from '../key';

/**
 * %{errorMessage} comes last, after a colon, so an error text in another language does not break
 * the Estonian sentence.
 */
export const voicecom: FinishedTranslation['voicecom'] = {
  connectionFailed: 'Voicecomiga ühendamine ebaõnnestus. Proovi uuesti.',
  connectToService: 'Ühenda Voicecomiga',
  connectingToService: 'Ühendamine Voicecomiga',
  connectionEstablished: 'Voicecomiga ühendatud',
  reconnectingToService: 'Uuesti ühendamine Voicecomiga',
  disconnectedAndReconnect: 'Ühendus Voicecomiga katkes. Ühenda uuesti.',
  connectionFailedWithError: 'Voicecomiga ühendamine ebaõnnestus: %{errorMessage}',
};

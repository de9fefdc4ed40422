/*
 * Finnish texts for the Voicecom connection: connecting, connected, lost and reconnecting. A
 * failed connection has two forms, one that gives the reason through %{errorMessage} and one
 * without.
 */
import type { FinishedTranslation } from '../key';

export const voicecom: FinishedTranslation['voicecom'] = {
  connectionFailed: 'Yhteys Voicecomiin ei onnistunut. Yritä uudelleen.',
  connectToService: 'Yhdistä Voicecomiin',
  connectingToService: 'Yhdistetään Voicecomiin',
  connectionEstablished: 'Yhdistetty Voicecomiin',
  reconnectingToService: 'Yhdistetään uudelleen Voicecomiin',
  disconnectedAndReconnect: 'Yhteys Voicecomiin katkesi. Yhdistä uudelleen.',
  connectionFailedWithError: 'Yhteys Voicecomiin ei onnistunut: %{errorMessage}',
};

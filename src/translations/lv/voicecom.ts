/*
 * Latvian texts for the state of the Voicecom connection.
 */
import type { FinishedTranslation } from '../key';

/**
 * connectToService is an action to choose, connectingToService a state under way.
 * connectionFailedWithError adds %{errorMessage} in place of the advice to try again.
 */
export const voicecom: FinishedTranslation['voicecom'] = {
  connectionFailed: 'Neizdevās savienoties ar Voicecom. Mēģiniet vēlreiz.',
  connectToService: 'Savienoties ar Voicecom',
  connectingToService: 'Savienojas ar Voicecom',
  connectionEstablished: 'Ir savienojums ar Voicecom',
  reconnectingToService: 'Atkal savienojas ar Voicecom',
  disconnectedAndReconnect: 'Nav savienojuma ar Voicecom. Savienojieties vēlreiz.',
  connectionFailedWithError: 'Neizdevās savienoties ar Voicecom: %{errorMessage}',
};

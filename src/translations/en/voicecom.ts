/**
 * Texts for the stages of the Voicecom connection. A failure has two forms: a plain one, and one
 * that ends with the cause in %{errorMessage}.
 */
export const voicecom = {
  connectionFailed: 'Connecting to Voicecom failed. Try again.',
  connectToService: 'Connect to Voicecom',
  connectingToService: 'Connecting to Voicecom',
  connectionEstablished: 'Connected to Voicecom',
  reconnectingToService: 'Connecting to Voicecom again',
  disconnectedAndReconnect: 'Voicecom is disconnected. Connect again.',
  connectionFailedWithError: 'Connecting to Voicecom failed: %{errorMessage}',
} as const;

export const voicecom = {
  connectionFailed: 'Connection failed',
  connectToService: 'Connect to service',
  connectingToService: 'Connecting to service',
  connectionEstablished: 'Connection established',
  reconnectingToService: 'Reconnecting to service',
  disconnectedAndReconnect: 'Disconnected and reconnect',
  connectionFailedWithError: 'Connection failed with error %{errorMessage}',
} as const;

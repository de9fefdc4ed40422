/**
 * English labels for technical details of the till, such as versions and unsent changes.
 */
export const config = {
  POS: 'POS',
  logLevel: 'Log level',
  connectedDevices: 'Connected devices',
  apiVersion: 'API version',
  appVersion: 'App version',
  unsentActivities: 'Unsent changes',
  companyName: 'Company',
  api: 'API',
  websocketOff: 'Live updates are off',
} as const;

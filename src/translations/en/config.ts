export const config = {
  POS: 'Pos',
  logLevel: 'Log level',
  connectedDevices: 'Connected devices',
  apiVersion: 'Api version',
  appVersion: 'App version',
  unsentActivities: 'Unsent activities',
  companyName: 'Company name',
  api: 'Api',
  websocketOff: 'Websocket off',
} as const;

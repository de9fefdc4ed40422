/** The names by which page and host call each other. Those marked as events go from the host to the page. */
export const HardwareInvokerType = {
  printToTcpPrinter: 'hardware:printToTcpPrinter',
  printToComPrinter: 'hardware:printToComPrinter',
  listComPorts: 'hardware:listComPorts',
  testComPrinter: 'hardware:testComPrinter',
  printImageToEposPrinter: 'hardware:printImageToEposPrinter',
  printImageToComPrinter: 'hardware:printImageToComPrinter',
  printToDrvPrinter: 'hardware:printToDrvPrinter',
  printImageToDrvPrinter: 'hardware:printImageToDrvPrinter',
  listDrvPrinters: 'hardware:listDrvPrinters',
  getActiveLanInterface: 'hardware:getActiveLanInterface',
  discoverIpPrinters: 'hardware:discoverIpPrinters',
  cancelDiscoverIpPrinters: 'hardware:cancelDiscoverIpPrinters',
  /** event */
  ipPrinterDiscoveryProgress: 'hardware:ipPrinterDiscovery:progress',
  comScaleReadWeight: 'hardware:comScale:readWeight',
  comScalePrimeStream: 'hardware:comScale:primeStream',
  terminalSendRequest: 'hardware:terminal:sendRequest',
  terminalCloseConnection: 'hardware:terminal:closeConnection',
  terminalGetStatus: 'hardware:terminal:getStatus',
  terminalIsAvailable: 'hardware:terminal:isAvailable',
  terminalConnectToLogClient: 'hardware:terminal:connectToLogClient',
  terminalCloseLogClient: 'hardware:terminal:closeLogClient',
  /** event */
  terminalLogClientData: 'hardware:terminal:logClientData',
  idCardReaderStart: 'hardware:idCardReader:start',
  idCardReaderStop: 'hardware:idCardReader:stop',
  idCardReaderGetStatus: 'hardware:idCardReader:getStatus',
  idCardReaderReadCard: 'hardware:idCardReader:readCard',
  /** event */
  idCardReaderStatusChange: 'hardware:idCardReader:statusChange',
  /** event */
  idCardReaderCardRead: 'hardware:idCardReader:cardRead',
  distanceReaderStart: 'hardware:distanceReader:start',
  distanceReaderStop: 'hardware:distanceReader:stop',
  distanceReaderGetStatus: 'hardware:distanceReader:getStatus',
  /** event */
  distanceReaderStatusChange: 'hardware:distanceReader:statusChange',
  /** event */
  distanceReaderCardRead: 'hardware:distanceReader:cardRead',
  hotellinxExchange: 'hardware:hotellinx:exchange',
} as const;

export const FilesystemInvokerType = {
  stat: 'filesystem:stat',
  exists: 'filesystem:exists',
  writeFile: 'filesystem:writeFile',
  appendFile: 'filesystem:appendFile',
  readFile: 'filesystem:readFile',
  readDir: 'filesystem:readDir',
  mkdir: 'filesystem:mkdir',
  unlink: 'filesystem:unlink',
  moveFile: 'filesystem:moveFile',
  uploadFiles: 'filesystem:uploadFiles',
  downloadFile: 'filesystem:downloadFile',
} as const;

export const AutoUpdaterInvokerType = {
  checkForUpdates: 'autoUpdater:checkForUpdates',
  quitAndInstall: 'autoUpdater:quitAndInstall',
  /** event */
  onUpdateAvailable: 'autoUpdater:onUpdateAvailable',
  /** event */
  onUpdateNotAvailable: 'autoUpdater:onUpdateNotAvailable',
  /** event */
  onUpdateDownloaded: 'autoUpdater:onUpdateDownloaded',
  /** event */
  onUpdateError: 'autoUpdater:onUpdateError',
} as const;

export const PushNotificationsInvokerType = {
  start: 'pushNotifications:start',
  stop: 'pushNotifications:stop',
  getToken: 'pushNotifications:getToken',
  showLocal: 'pushNotifications:showLocal',
  /** event */
  onToken: 'pushNotifications:onToken',
  /** event */
  onMessage: 'pushNotifications:onMessage',
  /** event */
  onError: 'pushNotifications:onError',
  /** event */
  onNotificationClick: 'pushNotifications:onNotificationClick',
} as const;

export const SecondaryDisplayInvokerType = {
  getScreens: 'secondaryDisplay:getScreens',
  openWindow: 'secondaryDisplay:openWindow',
  closeWindow: 'secondaryDisplay:closeWindow',
  /** event */
  onScreensChange: 'secondaryDisplay:onScreensChange',
} as const;

export const GET_MACHINE_ID = 'device:getMachineId';
export const READ_USED_NUMBERS = 'device:readUsedNumbers';
export const KEEP_USED_NUMBERS = 'device:keepUsedNumbers';
export const NODE_FETCH = 'nodeFetch:fetch';

import type { HotelExchange } from '../../src/core/platform/hotellinxExchange';
import {
  SecondaryDisplayInvokerType as Display,
  FilesystemInvokerType as Files,
  GET_MACHINE_ID,
  HardwareInvokerType as Hardware,
  KEEP_USED_NUMBERS,
  NODE_FETCH,
  PushNotificationsInvokerType as Push,
  READ_USED_NUMBERS,
  AutoUpdaterInvokerType as Updater,
} from './channels';
import type {
  FileDownload,
  FileUpload,
  ImagePrint,
  LinkedDevice,
  LocalNotification,
  PrinterSearch,
  RelayRequest,
  TerminalRequest,
  UsedNumbers,
} from './records';
import type { Arguments, Channel, EventName, Events, Reply } from './requests';

export type Listener<E extends EventName> = (payload: Events[E]) => void;

/** The page's end of the road to the host. */
export interface HostLink {
  request<C extends Channel>(channel: C, ...args: Arguments<C>): Promise<Reply<C>>;
  /** Gives the function that takes this listener away. */
  listen<E extends EventName>(event: E, listener: Listener<E>): () => void;
  removeAll(event: EventName): void;
}

export interface HostValues {
  /** The operating system, as Node.js names it: "win32", "darwin", "linux". */
  platform: string;
  /** The user-data folder. */
  appDirectory: string;
  downloadsDirectory: string;
}

/** What the page finds as `hostApi` on its window. */
export type HostApi = ReturnType<typeof createHostApi>;

export function createHostApi(link: HostLink, values: HostValues) {
  return {
    ...values,
    filesystem: filesystem(link),
    hardware: {
      printer: printer(link),
      scale: {
        readWeight: (device: LinkedDevice) => link.request(Hardware.comScaleReadWeight, { device }),
        primeStream: (device: LinkedDevice) => link.request(Hardware.comScalePrimeStream, { device }),
      },
      terminal: terminal(link),
      idCardReader: idCardReader(link),
      distanceReader: distanceReader(link),
      hotellinx: {
        exchange: (request: HotelExchange) => link.request(Hardware.hotellinxExchange, request),
      },
    },
    autoUpdater: autoUpdater(link),
    pushNotifications: pushNotifications(link),
    secondaryDisplay: {
      getSecondaryScreens: () => link.request(Display.getScreens),
      openWindow: (screenId: string) => link.request(Display.openWindow, { screenId }),
      closeWindow: () => link.request(Display.closeWindow),
      onScreensChange: (listener: Listener<typeof Display.onScreensChange>): void => {
        link.listen(Display.onScreensChange, listener);
      },
      removeScreensChangeListener: () => link.removeAll(Display.onScreensChange),
    },
    device: {
      getMachineId: (createIfMissing?: boolean) => link.request(GET_MACHINE_ID, createIfMissing),
      readUsedNumbers: () => link.request(READ_USED_NUMBERS),
      keepUsedNumbers: (numbers: UsedNumbers) => link.request(KEEP_USED_NUMBERS, numbers),
    },
    nodeFetch: {
      fetch: (request: RelayRequest) => link.request(NODE_FETCH, request),
    },
  };
}

const filesystem = (link: HostLink) => ({
  stat: (path: string) => link.request(Files.stat, path),
  exists: (path: string) => link.request(Files.exists, path),
  writeFile: (path: string, contents: string, encoding?: string) =>
    link.request(Files.writeFile, path, contents, encoding),
  appendFile: (path: string, contents: string, encoding?: string) =>
    link.request(Files.appendFile, path, contents, encoding),
  readFile: (path: string, encoding?: string) => link.request(Files.readFile, path, encoding),
  readDir: (path: string) => link.request(Files.readDir, path),
  mkdir: (path: string, options?: object) => link.request(Files.mkdir, path, options),
  unlink: (path: string) => link.request(Files.unlink, path),
  moveFile: (from: string, to: string) => link.request(Files.moveFile, from, to),
  uploadFiles: (request: FileUpload) => link.request(Files.uploadFiles, request),
  downloadFile: (request: FileDownload) => link.request(Files.downloadFile, request),
});

const printer = (link: HostLink) => ({
  printToTcpPrinter: (receipt: Uint8Array, device: LinkedDevice) =>
    link.request(Hardware.printToTcpPrinter, { receipt, device }),
  printToComPrinter: (receipt: Uint8Array, device: LinkedDevice) =>
    link.request(Hardware.printToComPrinter, { receipt, device }),
  listComPorts: () => link.request(Hardware.listComPorts),
  testComPrinter: (device: LinkedDevice) => link.request(Hardware.testComPrinter, { device }),
  printImageToEposPrinter: (request: ImagePrint & { ip: string }) =>
    link.request(Hardware.printImageToEposPrinter, request),
  printImageToComPrinter: (request: ImagePrint & { device: LinkedDevice }) =>
    link.request(Hardware.printImageToComPrinter, request),
  printToDrvPrinter: (receipt: Uint8Array, device: LinkedDevice) =>
    link.request(Hardware.printToDrvPrinter, { receipt, device }),
  printImageToDrvPrinter: (request: ImagePrint & { device: LinkedDevice }) =>
    link.request(Hardware.printImageToDrvPrinter, request),
  listDrvPrinters: () => link.request(Hardware.listDrvPrinters),
  getActiveLanInterface: () => link.request(Hardware.getActiveLanInterface),
  discoverIpPrintersOnLan: (request: PrinterSearch) => link.request(Hardware.discoverIpPrinters, request),
  cancelIpPrinterDiscovery: (scanId: string) => link.request(Hardware.cancelDiscoverIpPrinters, scanId),
  onIpPrinterDiscoveryProgress: (listener: Listener<typeof Hardware.ipPrinterDiscoveryProgress>) =>
    link.listen(Hardware.ipPrinterDiscoveryProgress, listener),
});

const terminal = (link: HostLink) => ({
  sendRequest: (config: TerminalRequest, createNew?: boolean) =>
    link.request(Hardware.terminalSendRequest, { config, createNew }),
  closeConnection: (force?: boolean) => link.request(Hardware.terminalCloseConnection, { force }),
  getStatus: () => link.request(Hardware.terminalGetStatus),
  isAvailable: () => link.request(Hardware.terminalIsAvailable),
  connectToLogClient: (ip: string, port: number) => link.request(Hardware.terminalConnectToLogClient, { ip, port }),
  /** Answers before the host has closed the connection. */
  closeLogConnection: (): true => {
    link.request(Hardware.terminalCloseLogClient).catch((error) => console.warn('Terminal log client:', error));
    link.removeAll(Hardware.terminalLogClientData);
    return true;
  },
  onLogClientData: (listener: Listener<typeof Hardware.terminalLogClientData>) =>
    link.listen(Hardware.terminalLogClientData, listener),
});

const idCardReader = (link: HostLink) => ({
  start: () => link.request(Hardware.idCardReaderStart),
  stop: () => link.request(Hardware.idCardReaderStop),
  getStatus: () => link.request(Hardware.idCardReaderGetStatus),
  readCard: () => link.request(Hardware.idCardReaderReadCard),
  onStatusChange: (listener: Listener<typeof Hardware.idCardReaderStatusChange>) =>
    link.listen(Hardware.idCardReaderStatusChange, listener),
  onCardRead: (listener: Listener<typeof Hardware.idCardReaderCardRead>) =>
    link.listen(Hardware.idCardReaderCardRead, listener),
  removeAllListeners: (): void => {
    link.removeAll(Hardware.idCardReaderStatusChange);
    link.removeAll(Hardware.idCardReaderCardRead);
  },
});

const distanceReader = (link: HostLink) => ({
  start: (device: LinkedDevice) => link.request(Hardware.distanceReaderStart, { device }),
  stop: () => link.request(Hardware.distanceReaderStop),
  getStatus: () => link.request(Hardware.distanceReaderGetStatus),
  onStatusChange: (listener: Listener<typeof Hardware.distanceReaderStatusChange>) =>
    link.listen(Hardware.distanceReaderStatusChange, listener),
  onCardRead: (listener: Listener<typeof Hardware.distanceReaderCardRead>) =>
    link.listen(Hardware.distanceReaderCardRead, listener),
  removeAllListeners: (): void => {
    link.removeAll(Hardware.distanceReaderStatusChange);
    link.removeAll(Hardware.distanceReaderCardRead);
  },
});

/** Listens for one group of functions, and forgets exactly what that group was given. */
function ownListeners(link: HostLink) {
  const removers = new Set<() => void>();
  return {
    on:
      <E extends EventName>(event: E) =>
      (listener: Listener<E>): void => {
        removers.add(link.listen(event, listener));
      },
    removeAllListeners: (): void => {
      for (const remove of removers) remove();
      removers.clear();
    },
  };
}

function autoUpdater(link: HostLink) {
  const { on, removeAllListeners } = ownListeners(link);
  return {
    checkForUpdates: (feedUrl: string) => link.request(Updater.checkForUpdates, { feedUrl }),
    quitAndInstall: () => link.request(Updater.quitAndInstall),
    onUpdateAvailable: on(Updater.onUpdateAvailable),
    onUpdateNotAvailable: on(Updater.onUpdateNotAvailable),
    onUpdateDownloaded: on(Updater.onUpdateDownloaded),
    onUpdateError: on(Updater.onUpdateError),
    removeAllListeners,
  };
}

function pushNotifications(link: HostLink) {
  const { on, removeAllListeners } = ownListeners(link);
  return {
    start: () => link.request(Push.start),
    stop: () => link.request(Push.stop),
    getToken: () => link.request(Push.getToken),
    showLocalNotification: (notification: LocalNotification) => link.request(Push.showLocal, notification),
    onToken: on(Push.onToken),
    onMessage: on(Push.onMessage),
    onError: on(Push.onError),
    onNotificationClick: on(Push.onNotificationClick),
    removeAllListeners,
  };
}

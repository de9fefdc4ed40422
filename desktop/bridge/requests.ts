import type { HotelExchange, HotelLinkFailure } from '../../src/core/platform/hotellinxExchange';
import type { ScaleReadResult } from '../../src/core/platform/scales/reading';
import type {
  ComPort,
  DistanceCard,
  DistanceReaderStatus,
  DownloadedUpdate,
  DownloadResult,
  FileDownload,
  FileEntry,
  FileUpload,
  FoundPrinter,
  IdCard,
  IdCardReaderStatus,
  ImagePrint,
  LanInterface,
  LinkedDevice,
  LocalNotification,
  NotificationAction,
  Outcome,
  PrinterSearch,
  PrinterSearchProgress,
  PushMessage,
  RelayRequest,
  RelayResult,
  SecondaryScreen,
  TerminalLinkStatus,
  TerminalRequest,
  UploadResult,
  UsedNumbers,
} from './records';

interface DeviceRequest {
  device: LinkedDevice;
}

interface ReceiptPrint extends DeviceRequest {
  receipt: Uint8Array;
}

/** What the page asks on each channel, and what it gets. */
export interface Requests {
  'hardware:printToTcpPrinter': (request: ReceiptPrint) => true;
  'hardware:printToComPrinter': (request: ReceiptPrint) => true;
  'hardware:listComPorts': () => ComPort[];
  'hardware:testComPrinter': (request: DeviceRequest) => true;
  'hardware:printImageToEposPrinter': (request: ImagePrint & { ip: string }) => true;
  'hardware:printImageToComPrinter': (request: ImagePrint & DeviceRequest) => true;
  'hardware:printToDrvPrinter': (request: ReceiptPrint) => true;
  'hardware:printImageToDrvPrinter': (request: ImagePrint & DeviceRequest) => true;
  'hardware:listDrvPrinters': () => string[];
  'hardware:getActiveLanInterface': () => LanInterface | null;
  'hardware:discoverIpPrinters': (request: PrinterSearch) => FoundPrinter[];
  'hardware:cancelDiscoverIpPrinters': (scanId: string) => void;
  'hardware:comScale:readWeight': (request: DeviceRequest) => Outcome<{ data: ScaleReadResult }>;
  'hardware:comScale:primeStream': (request: DeviceRequest) => void;
  'hardware:terminal:sendRequest': (request: {
    config: TerminalRequest;
    createNew?: boolean;
  }) => Outcome<{ data: string }>;
  'hardware:terminal:closeConnection': (request: { force?: boolean }) => Outcome<{ closed: boolean }>;
  'hardware:terminal:getStatus': () => Outcome<{ status: TerminalLinkStatus }>;
  'hardware:terminal:isAvailable': () => Outcome<{ available: boolean }>;
  'hardware:terminal:connectToLogClient': (request: { ip: string; port: number }) => true | Outcome<never>;
  'hardware:terminal:closeLogClient': () => true;
  'hardware:idCardReader:start': () => Outcome;
  'hardware:idCardReader:stop': () => Outcome;
  'hardware:idCardReader:getStatus': () => Outcome<{ status: IdCardReaderStatus }>;
  'hardware:idCardReader:readCard': () => Outcome<{ data: IdCard }>;
  'hardware:distanceReader:start': (request: DeviceRequest) => Outcome;
  'hardware:distanceReader:stop': () => Outcome;
  'hardware:distanceReader:getStatus': () => Outcome<{ status: DistanceReaderStatus }>;
  'hardware:hotellinx:exchange': (request: HotelExchange) => Outcome<{ data: string }, HotelLinkFailure>;
  'filesystem:stat': (path: string) => FileEntry;
  'filesystem:exists': (path: string) => boolean;
  'filesystem:writeFile': (path: string, contents: string, encoding?: string) => void;
  'filesystem:appendFile': (path: string, contents: string, encoding?: string) => void;
  'filesystem:readFile': (path: string, encoding?: string) => string;
  'filesystem:readDir': (path: string) => FileEntry[];
  'filesystem:mkdir': (path: string, options?: object) => void;
  'filesystem:unlink': (path: string) => void;
  'filesystem:moveFile': (from: string, to: string) => void;
  'filesystem:uploadFiles': (request: FileUpload) => UploadResult;
  'filesystem:downloadFile': (request: FileDownload) => DownloadResult;
  'autoUpdater:checkForUpdates': (request: { feedUrl: string }) => void;
  'autoUpdater:quitAndInstall': () => void;
  'pushNotifications:start': () => string | null;
  'pushNotifications:stop': () => void;
  'pushNotifications:getToken': () => string | null;
  'pushNotifications:showLocal': (notification: LocalNotification) => void;
  'secondaryDisplay:getScreens': () => SecondaryScreen[];
  'secondaryDisplay:openWindow': (request: { screenId: string }) => boolean;
  'secondaryDisplay:closeWindow': () => boolean;
  'device:getMachineId': (createIfMissing?: boolean) => string;
  'device:readUsedNumbers': () => UsedNumbers | null;
  'device:keepUsedNumbers': (numbers: UsedNumbers) => void;
  'nodeFetch:fetch': (request: RelayRequest) => RelayResult;
  'shim:openUrl': (url: string) => void;
}

/** What the host tells the page. */
export interface Events {
  'hardware:ipPrinterDiscovery:progress': { scanId: string; progress: PrinterSearchProgress };
  'hardware:terminal:logClientData': string;
  'hardware:idCardReader:statusChange': IdCardReaderStatus;
  'hardware:idCardReader:cardRead': IdCard;
  'hardware:distanceReader:statusChange': DistanceReaderStatus;
  'hardware:distanceReader:cardRead': DistanceCard;
  'autoUpdater:onUpdateAvailable': { version: string };
  'autoUpdater:onUpdateNotAvailable': undefined;
  'autoUpdater:onUpdateDownloaded': DownloadedUpdate;
  'autoUpdater:onUpdateError': string;
  'pushNotifications:onToken': string;
  'pushNotifications:onMessage': PushMessage;
  'pushNotifications:onError': string;
  'pushNotifications:onNotificationClick': NotificationAction;
  'secondaryDisplay:onScreensChange': SecondaryScreen[];
  'shim:openedWithUrl': string;
}

export type Channel = keyof Requests;
export type EventName = keyof Events;
export type Arguments<C extends Channel> = Parameters<Requests[C]>;
export type Reply<C extends Channel> = ReturnType<Requests[C]>;

import type { PrinterSearchOptions } from '../../src/core/platform/printerSearch/printerSearch';

/** What travels between page and host. */

/** A device as the page keeps it; the host reads these fields of it. */
export interface LinkedDevice {
  deviceId?: number | null;
  port?: string | null;
  ip?: string | null;
  tcpport?: number | null;
  baud?: number | null;
  data?: number | null;
  parity?: string | null;
  stop?: number | null;
  protocolVersion?: string | null;
  deviceInfo?: string | null;
  deviceFlag?: boolean | null;
}

/** `Done` or `{ success: false, error }`: an answer of the links that never reject. */
export type Outcome<Done extends object = object, Failure = string> =
  ({ success: true } & Done) | { success: false; error: Failure };

export interface ComPort {
  path: string;
  manufacturer?: string;
  friendlyName?: string;
  pnpId?: string;
  vendorId?: string;
  productId?: string;
  serialNumber?: string;
}

export interface ImagePrint {
  /** A PNG picture. */
  imageBase64: string;
  /** Dots. */
  width?: number;
  height?: number;
  addCut?: boolean;
  /** Milliseconds. */
  timeout?: number;
}

export type { LanInterface, PrinterSearchProgress } from '../../src/core/platform/printerSearch/printerSearch';
export type { FoundPrinter } from '../../src/core/platform/printerSearch/probe';

export interface PrinterSearch extends PrinterSearchOptions {
  /** Chosen by the page, which stops the search by it. */
  scanId: string;
}

export type { TerminalLinkStatus, TerminalRequest } from '../../src/core/platform/terminalLink';

export interface IdCardReaderStatus {
  readerConnected: boolean;
  cardPresent: boolean;
  readerName: string | null;
}

export interface IdCard {
  firstName: string | null;
  lastName: string | null;
  sex: 'M' | 'F' | null;
  citizenship: string | null;
  identificationCode: string | null;
  /** The document's number. */
  card: string | null;
  birthDate: string | null;
}

export interface DistanceReaderStatus {
  readerConnected: boolean;
  port: string | null;
  model: string | null;
  lastCard: string | null;
}

export interface DistanceCard {
  card: string;
  raw: string;
  model: string;
}

export interface FileEntry {
  name: string;
  path: string;
  isFile: boolean;
  isDirectory: boolean;
  /** This and the times are missing in a folder's list where the entry could not be examined. */
  size?: number;
  ctime?: Date;
  mtime?: Date;
}

export interface FileUpload {
  toUrl: string;
  files: { name: string; filename: string; filepath: string; filetype?: string }[];
  method?: string;
  headers?: Record<string, string>;
}

export interface UploadResult {
  statusCode: number;
  headers: Record<string, string | string[] | undefined>;
  body: string;
}

export interface FileDownload {
  fromUrl: string;
  toFile: string;
  headers?: Record<string, string>;
}

export interface DownloadResult {
  statusCode: number;
}

export interface RelayRequest {
  method: string;
  url: string;
  headers?: Record<string, string>;
  body?: string | null;
}

export type RelayResult =
  { success: true; status: number; data: string } | { success: false; status: 0; error: string };

export interface DownloadedUpdate {
  releaseNotes: string;
  releaseName: string;
  version: string;
}

/** Comes back when the user presses the notification. */
export type NotificationAction = Record<string, unknown>;

export interface LocalNotification {
  title?: string;
  body?: string;
  silent?: boolean;
  action?: NotificationAction;
}

export interface PushMessage {
  persistentId: string;
  notification?: { title?: string; body?: string; [more: string]: unknown };
  data?: Record<string, unknown>;
  fcmMessageId?: string;
}

export interface SecondaryScreen {
  id: string;
  /** Of the work area, in pixels. */
  width: number;
  height: number;
}

/** The next bill, row and payment that the till numbers. Null: none given out yet. */
export interface UsedNumbers {
  invoiceNo: number | null;
  invoiceRowId: number | null;
  paymentId: number | null;
}

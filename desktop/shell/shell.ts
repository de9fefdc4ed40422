export interface Rectangle {
  left: number;
  top: number;
  width: number;
  height: number;
}

export interface Display {
  id: string;
  bounds: Rectangle;
  /** The bounds without the task bar. */
  workArea: Rectangle;
  primary: boolean;
}

export type DisplayChange = 'added' | 'removed' | 'changed';

/** What a window asks for, by its full address. */
export interface PageRequest {
  url: string;
  /** Lower-case names. */
  headers: Record<string, string>;
}

export interface PageAnswer {
  status: number;
  headers: Record<string, string>;
  body: Uint8Array | string;
}

export class LoadFailure extends Error {
  constructor(
    readonly code: string | number,
    readonly description: string,
  ) {
    super(`${description} (${code})`);
  }
}

export interface WindowOptions {
  bounds: Rectangle;
  /** Covers its display and stays there: no frame, no menu, no place in the task bar. */
  kiosk?: boolean;
}

export interface ShellWindow {
  readonly isDestroyed: boolean;
  /** Rejects with a `LoadFailure`. */
  load(url: string): Promise<void>;
  /** Hands a text to the bridge's script in the page; nothing happens without a page that takes it. */
  post(text: string): void;
  /** The page has something to show. */
  onReadyToShow(listener: () => void): void;
  onClosed(listener: () => void): void;
  isMinimised(): Promise<boolean>;
  restore(): Promise<void>;
  maximise(): Promise<void>;
  show(): Promise<void>;
  focus(): Promise<void>;
  destroy(): Promise<void>;
}

export interface Notification {
  title: string;
  body: string;
  silent: boolean;
}

/** What the host needs of the desktop it runs on. */
export interface Shell {
  displays(): Promise<Display[]>;
  /** Gives the function that stops listening. */
  onDisplayChange(listener: (change: DisplayChange) => void): () => void;
  /** Stands until the main window's page can be shown. */
  openSplash(): Promise<{ close(): void }>;
  openMainWindow(options: WindowOptions): Promise<ShellWindow>;
  /** Shares profile and origin with the main window. */
  openGuestWindow(options: WindowOptions): Promise<ShellWindow>;
  /** The application was called to the front while it had no window; only macOS keeps it running so. */
  onActivate(listener: () => void): void;
  /** Whatever draws the windows has ended by itself. */
  onGone(listener: () => void): void;
  readonly showsNotifications: boolean;
  notify(notification: Notification, clicked: () => void): void;
  showErrorBox(title: string, text: string): void;
  /** As a PNG of exactly this size; null for what is no picture. */
  scalePicture(picture: Uint8Array, width: number, height: number): Promise<Uint8Array | null>;
  /** In the program that the system has for such addresses. */
  openOutside(url: string): void;
  quit(): Promise<void>;
}

/** What the shell asks of the host for every window. */
export interface WindowService {
  pageOrigin: string;
  /** The page may read its answers, as it may those of every address over https, whatever they say themselves. */
  backOffice?: string;
  /** Runs in each page of the till before the page's own first script. */
  bridgeScript: string;
  answer(request: PageRequest): Promise<PageAnswer>;
  receive(window: ShellWindow, text: string): void;
}

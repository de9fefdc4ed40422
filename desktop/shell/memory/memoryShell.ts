import type { Display, DisplayChange, LoadFailure, Notification, Shell, ShellWindow, WindowOptions } from '../shell';

/** A window that only remembers what was done with it. */
export class MemoryWindow implements ShellWindow {
  isDestroyed = false;
  minimised = false;
  /** The calls that change how it looks, in their order. */
  readonly done: string[] = [];
  readonly posted: string[] = [];
  address: string | null = null;
  private readonly closedListeners: (() => void)[] = [];
  private readonly readyListeners: (() => void)[] = [];

  constructor(
    readonly options: WindowOptions,
    private readonly failure: LoadFailure | null,
  ) {}

  async load(url: string): Promise<void> {
    this.address = url;
    if (this.failure) throw this.failure;
    for (const listener of this.readyListeners.splice(0)) listener();
  }

  post(text: string): void {
    if (this.isDestroyed) throw new Error('The window has gone');
    this.posted.push(text);
  }

  onReadyToShow(listener: () => void): void {
    this.readyListeners.push(listener);
  }

  onClosed(listener: () => void): void {
    this.closedListeners.push(listener);
  }

  async isMinimised(): Promise<boolean> {
    return this.minimised;
  }

  async restore(): Promise<void> {
    this.minimised = false;
    this.done.push('restore');
  }

  async maximise(): Promise<void> {
    this.done.push('maximise');
  }

  async show(): Promise<void> {
    this.done.push('show');
  }

  async focus(): Promise<void> {
    this.done.push('focus');
  }

  /** The user closing it comes to the same. */
  async destroy(): Promise<void> {
    if (this.isDestroyed) return;
    this.isDestroyed = true;
    for (const listener of this.closedListeners.splice(0)) listener();
  }
}

/** A desktop without a screen: displays come and go as told, and everything that was shown can be looked up. */
export class MemoryShell implements Shell {
  readonly showsNotifications = true;
  readonly mainWindows: MemoryWindow[] = [];
  readonly guestWindows: MemoryWindow[] = [];
  readonly notifications: (Notification & { press(): void })[] = [];
  readonly errorBoxes: { title: string; text: string }[] = [];
  readonly openedOutside: string[] = [];
  splashes = 0;
  hasQuit = false;
  /** The next guest's window can't load its page. */
  loadFailure: LoadFailure | null = null;
  private readonly displayListeners = new Set<(change: DisplayChange) => void>();
  private readonly activateListeners: (() => void)[] = [];

  constructor(private current: Display[]) {}

  async displays(): Promise<Display[]> {
    return this.current;
  }

  changeDisplays(displays: Display[], change: DisplayChange): void {
    this.current = displays;
    for (const listener of this.displayListeners) listener(change);
  }

  onDisplayChange(listener: (change: DisplayChange) => void): () => void {
    this.displayListeners.add(listener);
    return () => this.displayListeners.delete(listener);
  }

  async openSplash(): Promise<{ close(): void }> {
    this.splashes += 1;
    return {
      close: () => {
        this.splashes -= 1;
      },
    };
  }

  async openMainWindow(options: WindowOptions): Promise<MemoryWindow> {
    const window = new MemoryWindow(options, null);
    this.mainWindows.push(window);
    return window;
  }

  async openGuestWindow(options: WindowOptions): Promise<MemoryWindow> {
    const window = new MemoryWindow(options, this.loadFailure);
    this.guestWindows.push(window);
    return window;
  }

  activate(): void {
    for (const listener of this.activateListeners) listener();
  }

  onActivate(listener: () => void): void {
    this.activateListeners.push(listener);
  }

  onGone(): void {}

  notify(notification: Notification, clicked: () => void): void {
    this.notifications.push({ ...notification, press: clicked });
  }

  showErrorBox(title: string, text: string): void {
    this.errorBoxes.push({ title, text });
  }

  /** Takes every picture for one of the right size. */
  async scalePicture(picture: Uint8Array): Promise<Uint8Array | null> {
    return picture.length > 0 ? picture : null;
  }

  openOutside(url: string): void {
    this.openedOutside.push(url);
  }

  async quit(): Promise<void> {
    this.hasQuit = true;
  }
}

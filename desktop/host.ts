import type { EventName, Events } from './bridge/requests';
import { RequestTable } from './bridge/requestTable';
import type { Shell, ShellWindow } from './shell/shell';
import { findUrl } from './startArguments';
import { MainWindow } from './windows';

/** Milliseconds that the links get to let go of their devices, and the windows to close. */
const FAREWELL = 5000;

const inTime = (done: Promise<unknown>): Promise<unknown> =>
  Promise.race([done, new Promise((resolve) => setTimeout(resolve, FAREWELL))]);

export interface HostOptions {
  shell: Shell;
  /** As Node.js names the operating system. */
  platform: string;
  table?: RequestTable;
  /** Ends this process, and starts the till again with these arguments, if there are any to start with. */
  end(next: string[] | null): void;
}

/** The running till: its windows, who answers the page, and how it ends. */
export class Host {
  readonly shell: Shell;
  readonly platform: string;
  /** Every channel has its handler here before the first window loads. */
  readonly table: RequestTable;
  private readonly main: MainWindow;
  private readonly windowListeners: ((window: ShellWindow) => void)[] = [];
  private readonly farewells: (() => unknown)[] = [];
  private quitting = false;
  private next: string[] | null = null;

  constructor(private readonly options: HostOptions) {
    this.shell = options.shell;
    this.platform = options.platform;
    this.table = options.table ?? new RequestTable();
    this.main = new MainWindow(options.shell);
    this.shell.onActivate(() => void this.openWindows().catch((error) => console.error('No window:', error)));
    this.shell.onGone(() => void this.quit());
  }

  async openWindows(): Promise<void> {
    const window = await this.main.open();
    for (const listener of this.windowListeners) listener(window);
    window.onClosed(() => {
      // On macOS the application stays until it is told to quit.
      if (this.platform !== 'darwin') void this.quit();
    });
  }

  /** Called with each main window: there is a new one after the last was closed on macOS. */
  onMainWindow(listener: (window: ShellWindow) => void): void {
    this.windowListeners.push(listener);
  }

  /** To the newest main window. */
  send<E extends EventName>(event: E, payload: Events[E]): void {
    this.main.send(event, payload);
  }

  comeForward(): void {
    this.main.comeForward().catch((error) => console.warn('Main window:', error));
  }

  /** The user started the till again while it runs, or while it takes its leave. */
  startedAgain(args: string[]): void {
    if (this.quitting) {
      this.next = args;
      return;
    }
    const url = findUrl(args);
    if (url) this.send('shim:openedWithUrl', url);
    this.comeForward();
  }

  /** Runs when the till ends, which doesn't wait for it forever. */
  beforeQuit(farewell: () => unknown): void {
    this.farewells.push(farewell);
  }

  async quit(next: string[] | null = null): Promise<void> {
    if (this.quitting) return;
    this.quitting = true;
    this.next = next;
    await inTime(Promise.allSettled(this.farewells.map(async (farewell) => farewell())));
    await inTime(this.shell.quit());
    this.options.end(this.next);
  }
}

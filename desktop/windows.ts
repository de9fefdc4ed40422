import { PAGE_ADDRESS } from './addresses';
import { sendEvent } from './bridge/hostLink';
import type { EventName, Events } from './bridge/requests';
import type { Shell, ShellWindow } from './shell/shell';

/** The main window: one at a time, replaced by the next where the host outlives it. */
export class MainWindow {
  private window: ShellWindow | null = null;

  constructor(private readonly shell: Shell) {}

  async open(): Promise<ShellWindow> {
    const { workArea } = (await this.shell.displays()).find(({ primary }) => primary) ?? {};
    const splash = await this.shell.openSplash();
    const window = await this.shell.openMainWindow({
      bounds: { left: 0, top: 0, ...workArea, width: workArea?.width || 800, height: workArea?.height || 600 },
    });
    this.window = window;
    window.onReadyToShow(() => {
      splash.close();
      Promise.all([window.maximise(), window.show()]).catch((error) => console.warn('Main window:', error));
    });
    window.load(PAGE_ADDRESS).catch((error) => console.error('The page does not load:', error));
    return window;
  }

  send<E extends EventName>(event: E, payload: Events[E]): void {
    if (this.window) sendEvent(this.window, event, payload);
  }

  async comeForward(): Promise<void> {
    const { window } = this;
    if (!window || window.isDestroyed) return;
    if (await window.isMinimised()) await window.restore();
    await window.show();
    await window.focus();
  }
}

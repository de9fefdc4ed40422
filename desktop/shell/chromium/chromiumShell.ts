import type { Browser, Target } from 'puppeteer-core';
import { connect } from 'puppeteer-core';
import { showMessageBox } from '../../../src/core/platform/messageBox';
import type { Display, Notification, Shell, ShellWindow, WindowOptions, WindowService } from '../shell';
import type { BrowserOptions, BrowserProcess } from './browserProcess';
import { askForWindow, startBrowser } from './browserProcess';
import { ChromiumWindow } from './chromiumWindow';
import { readDisplays, watchDisplayChanges } from './displayWatch';
import { openOutside } from './openOutside';
import { callText, scalePicture, showNotification } from './pageFunctions';
import { pipeTransport } from './pipeTransport';
import { readZoom, writeZoom } from './preferences';

export interface ChromiumOptions extends BrowserOptions {
  /** By the width of the primary display's work area. */
  zoomFor(width: number): number;
}

/** Without them the till can't reach a back office on the local network, and a full disk may cost it its data. */
const PERMISSIONS = ['loopback-network', 'local-network', 'persistent-storage', 'notifications', 'window-management'];

const WINDOW_TIMEOUT = 15_000;

interface Running extends Pick<BrowserProcess, 'ended'> {
  browser: Browser;
  /** The window that the browser came up with; it shows the splash. */
  first: Target;
  displays: Display[];
}

async function connectTo(started: BrowserProcess): Promise<Running> {
  const failed = started.ended.then((reason) => {
    throw new Error(reason);
  });
  return Promise.race([connectToRunning(started), failed]);
}

async function connectToRunning(started: BrowserProcess): Promise<Running> {
  const browser = await connect({
    transport: pipeTransport(started),
    defaultViewport: null,
    // A notification is answered when somebody presses it.
    protocolTimeout: 0,
  });
  const first = await browser.waitForTarget((target) => target.type() === 'page', { timeout: WINDOW_TIMEOUT });
  return { browser, ended: started.ended, first, displays: await readDisplays(await first.createCDPSession()) };
}

/** The browser reads its zoom when it starts: on a new profile or another display it has to start twice. */
async function withZoom(started: BrowserProcess, options: ChromiumOptions): Promise<Running> {
  const running = await connectTo(started);
  const zoom = options.zoomFor(running.displays.find(({ primary }) => primary)?.workArea.width ?? 0);
  if ((await readZoom(options.profile)) === zoom) return running;
  await running.browser.close();
  await running.ended;
  await writeZoom(options.profile, zoom);
  return connectTo(startBrowser(options));
}

class ChromiumShell implements Shell {
  readonly showsNotifications = true;
  private main: ChromiumWindow | null = null;
  private readonly displayListeners = new Set<Parameters<Shell['onDisplayChange']>[0]>();
  private readonly activateListeners: (() => void)[] = [];
  private windowsBeingOpened = 0;

  constructor(
    private readonly running: Running,
    private readonly options: ChromiumOptions,
    private readonly service: WindowService,
  ) {
    running.browser.on('targetcreated', (target) => void this.refuseStranger(target).catch(() => {}));
  }

  /** A page opens no windows of its own; on macOS a press on the application's picture asks for one. */
  private async refuseStranger(target: Target): Promise<void> {
    if (target.type() !== 'page' || target === this.running.first || this.windowsBeingOpened) return;
    await (await target.createCDPSession()).send('Page.close');
    if (this.main?.isDestroyed) for (const listener of this.activateListeners) listener();
  }

  async displays(): Promise<Display[]> {
    return this.main && !this.main.isDestroyed ? readDisplays(this.main.session) : this.running.displays;
  }

  onDisplayChange(listener: Parameters<Shell['onDisplayChange']>[0]): () => void {
    this.displayListeners.add(listener);
    return () => this.displayListeners.delete(listener);
  }

  /** The browser has no windows without a frame: the splash fills the main window until the page is there. */
  async openSplash(): Promise<{ close(): void }> {
    return { close() {} };
  }

  async openMainWindow(options: WindowOptions): Promise<ShellWindow> {
    const target = this.main ? await this.openBareWindow() : this.running.first;
    this.main = await this.attach(target, options);
    await watchDisplayChanges(this.main.session, (change) => {
      for (const listener of this.displayListeners) listener(change);
    });
    return this.main;
  }

  async openGuestWindow(options: WindowOptions): Promise<ShellWindow> {
    return this.attach(await this.openBareWindow(), options);
  }

  private attach(target: Target, options: WindowOptions): Promise<ChromiumWindow> {
    return ChromiumWindow.attach(this.running.browser, target, options, this.service);
  }

  private async openBareWindow(): Promise<Target> {
    const address = `data:text/html,<title>Vornex%20POS</title><!--${crypto.randomUUID()}-->`;
    this.windowsBeingOpened += 1;
    try {
      askForWindow(this.options, address);
      return await this.running.browser.waitForTarget((target) => target.url() === address, {
        timeout: WINDOW_TIMEOUT,
      });
    } finally {
      this.windowsBeingOpened -= 1;
    }
  }

  onActivate(listener: () => void): void {
    this.activateListeners.push(listener);
  }

  onGone(listener: () => void): void {
    this.running.browser.on('disconnected', listener);
  }

  notify({ title, body, silent }: Notification, clicked: () => void): void {
    this.mainWindow()
      .evaluate(callText(showNotification, title, body, silent))
      .then((pressed) => pressed === true && clicked())
      .catch((error) => console.warn('Notification:', error));
  }

  showErrorBox(title: string, text: string): void {
    this.mainWindow()
      .evaluate(callText(showMessageBox, title, text, ['OK']))
      .catch((error) => console.warn('Error box:', error));
  }

  async scalePicture(picture: Uint8Array, width: number, height: number): Promise<Uint8Array | null> {
    const text = Buffer.from(picture).toString('base64');
    const scaled = await this.mainWindow().evaluate(callText(scalePicture, text, width, height));
    return typeof scaled === 'string' ? Buffer.from(scaled, 'base64') : null;
  }

  openOutside = openOutside;

  /** Until its process is gone the browser holds the profile, which the next start needs. */
  async quit(): Promise<void> {
    await this.running.browser.close().catch(() => {});
    await this.running.ended;
  }

  private mainWindow(): ChromiumWindow {
    if (!this.main) throw new Error('The main window is not open yet');
    return this.main;
  }
}

/** Takes over a browser that has been started already, so that it gets ready while the host does. */
export async function createChromiumShell(
  started: BrowserProcess,
  options: ChromiumOptions,
  service: WindowService,
): Promise<Shell> {
  const running = await withZoom(started, options);
  const session = await running.browser.target().createCDPSession();
  for (const name of PERMISSIONS) {
    session
      .send('Browser.setPermission', { permission: { name }, setting: 'granted', origin: service.pageOrigin })
      .catch((error) => console.warn(`Permission ${name}:`, error));
  }
  return new ChromiumShell(running, options, service);
}

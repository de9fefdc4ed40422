import type { Browser, CDPSession, Protocol, Target } from 'puppeteer-core';
import type { Rectangle, ShellWindow, WindowOptions, WindowService } from '../shell';
import { LoadFailure } from '../shell';
import { interceptRequests } from './interception';
import { callText, holdBrowserKeys } from './pageFunctions';

type WindowState = Protocol.Browser.WindowState;

/** One window of the running browser. */
export class ChromiumWindow implements ShellWindow {
  isDestroyed = false;
  private address = '';
  /** The browser's name for what it has loaded last. */
  private loaded = '';
  private readonly loadListeners: (() => void)[] = [];
  private readonly readyListeners: (() => void)[] = [];
  private readonly closedListeners: (() => void)[] = [];

  static async attach(
    browser: Browser,
    target: Target,
    options: WindowOptions,
    service: WindowService,
  ): Promise<ChromiumWindow> {
    const window = new ChromiumWindow(await target.createCDPSession(), options);
    const closed = (): void => window.closed();
    const onTargetGone = (gone: Target): void => {
      if (gone === target) closed();
    };
    browser.on('targetdestroyed', onTargetGone);
    browser.on('disconnected', closed);
    // The browser outlives many a guest's window.
    window.onClosed(() => {
      browser.off('targetdestroyed', onTargetGone);
      browser.off('disconnected', closed);
    });
    await Promise.all([window.prepare(service), window.place()]);
    return window;
  }

  private constructor(
    readonly session: CDPSession,
    private readonly options: WindowOptions,
  ) {}

  private async prepare(service: WindowService): Promise<void> {
    const { session } = this;
    session.on('Runtime.bindingCalled', ({ name, payload }) => {
      if (name === 'sendToHost') service.receive(this, payload);
    });
    session.on('Inspector.targetCrashed', () => void this.load(this.address).catch((error) => console.error(error)));
    session.on('Page.lifecycleEvent', ({ name, loaderId }) => {
      if (name !== 'load') return;
      this.loaded = loaderId;
      for (const listener of this.loadListeners.splice(0)) listener();
    });
    this.forgetLoggedObjects();
    const onEachPage = [service.bridgeScript, callText(holdBrowserKeys)];
    await Promise.all([
      session.send('Page.enable'),
      session.send('Page.setLifecycleEventsEnabled', { enabled: true }),
      session.send('Inspector.enable'),
      session.send('Runtime.enable'),
      // Nobody reads where the page made its errors; for each of them the browser would read whole scripts once more.
      session.send('Runtime.setMaxCallStackSizeToCapture', { size: 0 }),
      session.send('Runtime.addBinding', { name: 'sendToHost' }),
      ...onEachPage.map((source) => session.send('Page.addScriptToEvaluateOnNewDocument', { source })),
      // Else the page counts as hidden when the window is minimised.
      session.send('Emulation.setFocusEmulationEnabled', { enabled: true }),
      interceptRequests(session, service),
    ]);
  }

  /** The browser keeps whatever the page logs for whoever watches, for as long as the page lives. */
  private forgetLoggedObjects(): void {
    this.session.on('Runtime.consoleAPICalled', ({ args }) => {
      if (args.some((argument) => argument.objectId)) {
        this.session.send('Runtime.releaseObjectGroup', { objectGroup: 'console' }).catch(() => {});
      }
    });
  }

  async load(url: string): Promise<void> {
    this.address = url;
    // On a slow machine the splash is done only now: that says nothing of the page.
    const { errorText, loaderId } = await this.session.send('Page.navigate', { url });
    if (errorText) throw new LoadFailure(errorText.replace(/^net::/, ''), url);
    if (this.loaded !== loaderId) await this.nextLoad();
    if (this.isDestroyed) return;
    for (const listener of this.readyListeners.splice(0)) listener();
    // The splash, or what the window showed before, is no place to go back to.
    await this.session.send('Page.resetNavigationHistory').catch(() => {});
  }

  private nextLoad(): Promise<void> {
    return new Promise((resolve) => {
      this.loadListeners.push(resolve);
      this.onClosed(resolve);
    });
  }

  post(text: string): void {
    this.evaluate(`globalThis.receiveFromHost?.(${JSON.stringify(text)})`).catch(() => {});
  }

  async evaluate(expression: string): Promise<unknown> {
    const { result } = await this.session.send('Runtime.evaluate', {
      expression,
      awaitPromise: true,
      returnByValue: true,
    });
    return result.value;
  }

  onReadyToShow(listener: () => void): void {
    this.readyListeners.push(listener);
  }

  /** A window that closed before anybody listened says so all the same. */
  onClosed(listener: () => void): void {
    if (this.isDestroyed) queueMicrotask(listener);
    else this.closedListeners.push(listener);
  }

  private closed(): void {
    this.isDestroyed = true;
    for (const listener of this.closedListeners.splice(0)) listener();
  }

  async isMinimised(): Promise<boolean> {
    const { bounds } = await this.session.send('Browser.getWindowForTarget');
    return bounds.windowState === 'minimized';
  }

  /** The browser forgets how large a window was before it was minimised: ours always fill their display. */
  restore(): Promise<void> {
    return this.setState(this.options.kiosk ? 'fullscreen' : 'maximized');
  }

  maximise(): Promise<void> {
    return this.setState('maximized');
  }

  minimise(): Promise<void> {
    return this.setState('minimized');
  }

  /** A window can't be hidden: it stands from the start. */
  async show(): Promise<void> {}

  /** The browser opens its windows where it likes. */
  private async place(): Promise<void> {
    await this.setState('normal');
    await this.setBounds(this.options.bounds);
    // At its size from the start, so that the page draws itself once.
    await this.restore();
  }

  async focus(): Promise<void> {
    await this.session.send('Page.bringToFront');
  }

  /** A page that is just being loaded doesn't take part in its end: then the browser ends it by itself. */
  async destroy(): Promise<void> {
    const { session } = this;
    if (!this.isDestroyed) await session.send('Page.close').catch(() => this.closeTarget());
  }

  private async closeTarget(): Promise<void> {
    if (this.isDestroyed) return;
    const { targetInfo } = await this.session.send('Target.getTargetInfo');
    await this.session.connection()?.send('Target.closeTarget', { targetId: targetInfo.targetId });
  }

  private async setState(windowState: WindowState): Promise<void> {
    const { bounds } = await this.session.send('Browser.getWindowForTarget');
    if (bounds.windowState === windowState) return;
    // The browser changes none of the other states into each other.
    if (bounds.windowState !== 'normal') await this.setBounds({ windowState: 'normal' });
    if (windowState !== 'normal') await this.setBounds({ windowState });
  }

  private async setBounds(bounds: Partial<Rectangle> & { windowState?: WindowState }): Promise<void> {
    const { windowId } = await this.session.send('Browser.getWindowForTarget');
    await this.session.send('Browser.setWindowBounds', { windowId, bounds });
  }
}

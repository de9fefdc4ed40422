import type { Page, Request, WebSocket } from 'playwright-core';
import { expect, inject, vi } from 'vitest';
import { people } from '../backoffice/demo/staff';
import type { RunningBackOffice } from '../backoffice/server';
import { servePage } from '../scripts/servePage';
import type { Surroundings, TestWindow } from './browser';
import { newProfile, openInBrowser, openInHost, removeProfile } from './browser';
import type { TillHandle } from './page/entry';

type State = ReturnType<TillHandle['state']>;

/** A till with a profile of its own, which lasts as long as the test. */
export class Till {
  /** What the page complained of: exceptions and errors on its console. */
  readonly errors: string[] = [];
  /** Requests and connections that the page has begun, and heard nothing of yet. */
  private readonly underWay = new Set<Request | WebSocket>();
  private window: TestWindow | undefined;

  private constructor(
    private readonly profile: string,
    private readonly openWindow: (profile: string) => Promise<TestWindow>,
    private readonly stopServing: () => Promise<void> = async () => {},
  ) {}

  /** In a plain browser, as on a tablet. The shell runs before the page's own code, and knows nothing of the test around it. */
  static async open(office: RunningBackOffice, shell = () => {}): Promise<Till> {
    const folder = `${inject('builtTill')}/page`;
    const businessRegister = office.address.slice(0, -1);
    const { address, stop } = await servePage({
      api: office.address,
      businessRegister,
      folder,
      shell: `(${shell})();`,
    });
    return new Till(await newProfile(), (profile) => openInBrowser(profile, address), stop).started();
  }

  /** In the desktop host, with its files, printers and second display. */
  static async openInHost(office: RunningBackOffice, surroundings?: Surroundings): Promise<Till> {
    return new Till(await newProfile(), (profile) => openInHost(profile, office.address, surroundings)).started();
  }

  private async started(): Promise<this> {
    await this.start().catch(async (error) => {
      await this.close();
      throw error;
    });
    return this;
  }

  get page(): Page {
    if (!this.window) throw new Error('The till is off');
    return this.window.page;
  }

  start(): Promise<void> {
    return this.show(this.openWindow(this.profile));
  }

  /** Waits for the till that this one starts when it ends by itself. */
  async startedAgain(): Promise<void> {
    if (!this.window?.next) throw new Error('Only a till in its host starts again');
    await this.show(this.window.next());
  }

  private async show(window: Promise<TestWindow>): Promise<void> {
    this.window = await window;
    this.page.on('console', (message) => {
      const { url } = message.location();
      // Whoever was cut off while sending a bill asks whether it has arrived.
      const isLook = message.text().includes('404') && /Invoices\/\d+$/.test(url);
      if (message.type() === 'error' && !isLook) this.errors.push(`${message.text()} ${url}`);
    });
    this.page.on('pageerror', (error) => this.errors.push(String(error)));
    this.watchConnections();
    await this.until((state) => state.session.rehydrated);
  }

  private watchConnections(): void {
    const { page, underWay } = this;
    underWay.clear();
    page.on('request', (request) => underWay.add(request));
    page.on('requestfinished', (request) => underWay.delete(request));
    page.on('requestfailed', (request) => underWay.delete(request));
    page.on('websocket', (socket) => {
      underWay.add(socket);
      socket.on('framereceived', () => underWay.delete(socket));
      socket.on('close', () => underWay.delete(socket));
    });
  }

  /** The machine loses its power; `start` switches it on again. */
  async kill(): Promise<void> {
    await this.window?.kill();
    this.window = undefined;
  }

  async close(): Promise<void> {
    await this.kill();
    await this.stopServing();
    await removeProfile(this.profile);
  }

  /** Waits until the state is so; the test runs in the page and knows nothing of the test around it. */
  async until(test: (state: State) => unknown, timeout = 30_000): Promise<void> {
    // The page's policy allows no code made from text, which is how the browser's driver would wait by itself.
    const isSo = () => this.page.evaluate<boolean>(`!!(${test})(globalThis.till?.state() ?? { session: {} })`);
    await vi.waitUntil(isSo, { timeout });
  }

  /** Skips the milliseconds that the till would only have waited; whatever it begins meanwhile takes its real time. */
  async skipWaiting(milliseconds: number): Promise<void> {
    await this.skipUntil((skipped) => skipped >= milliseconds);
  }

  /** Gives the milliseconds that the till would have waited before its next tries. */
  untilOnline(): Promise<number> {
    return this.skipUntil(() => this.page.evaluate(() => globalThis.till.state().offline.online));
  }

  private async skipUntil(isOver: (skipped: number) => boolean | Promise<boolean>): Promise<number> {
    const step = 250;
    let skipped = 0;
    const goOn = async (): Promise<boolean> => {
      if (await isOver(skipped)) return true;
      if (this.underWay.size > 0) return false;
      await this.page.evaluate((time) => globalThis.till.skipWaiting(time), step);
      skipped += step;
      return false;
    };
    await vi.waitUntil(goOn, { timeout: 30_000, interval: 10 });
    return skipped;
  }

  /** Binds the till and waits until it has everything to sell with. */
  async bind(office: RunningBackOffice, cashpointId: number): Promise<void> {
    const code = office.tables.get('cashpoints', cashpointId)?.activationCode ?? '';
    await this.page.evaluate((activationCode) => globalThis.till.activate(activationCode), code);
    await this.until((state) => state.dataSync.dataLoaded);
    await this.untilOnline();
    expect(this.errors).toEqual([]);
  }

  /** Logs in one of the demo's people by the first name. */
  async logIn(firstName: string): Promise<void> {
    const person = people.find(({ name }) => name.startsWith(`${firstName} `));
    if (!person) throw new Error(`Nobody is called ${firstName}`);
    await this.page.evaluate(({ id, password }) => globalThis.till.logIn(id, password), person);
    await this.until((state) => state.waiter.activeWaiter);
  }
}

import type { Page } from 'playwright-core';
import { expect, vi } from 'vitest';
import { people } from '../backoffice/demo/staff';
import type { RunningBackOffice } from '../backoffice/server';
import { servePage } from '../scripts/servePage';
import type { TestWindow } from './browser';
import { newProfile, openInBrowser, openInHost, removeProfile } from './browser';
import { TEST_PAGE } from './buildTill';
import type { TillHandle } from './page/entry';

type State = ReturnType<TillHandle['state']>;

/** A till with a profile of its own, which lasts as long as the test. */
export class Till {
  /** What the page complained of: exceptions and errors on its console. */
  readonly errors: string[] = [];
  private window: TestWindow | undefined;

  private constructor(
    private readonly profile: string,
    private readonly openWindow: (profile: string) => Promise<TestWindow>,
    private readonly stopServing: () => Promise<void> = async () => {},
  ) {}

  /** In a plain browser, as on a tablet. */
  static async open(office: RunningBackOffice): Promise<Till> {
    const { address, stop } = await servePage({ api: office.address, folder: TEST_PAGE });
    return new Till(await newProfile(), (profile) => openInBrowser(profile, address), stop).started();
  }

  /** In the desktop host, with its files, printers and second display. */
  static async openInHost(office: RunningBackOffice): Promise<Till> {
    return new Till(await newProfile(), (profile) => openInHost(profile, office.address)).started();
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

  async start(): Promise<void> {
    this.window = await this.openWindow(this.profile);
    this.page.on('console', (message) => message.type() === 'error' && this.errors.push(message.text()));
    this.page.on('pageerror', (error) => this.errors.push(String(error)));
    await this.until((state) => state.session.rehydrated);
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

  /** Binds the till and waits until it has everything to sell with. */
  async bind(office: RunningBackOffice, cashpointId: number): Promise<void> {
    const code = office.tables.get('cashpoints', cashpointId)?.activationCode ?? '';
    await this.page.evaluate((activationCode) => globalThis.till.activate(activationCode), code);
    await this.until((state) => state.dataSync.dataLoaded && state.offline.online);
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

import type { BrowserContext, Page } from 'playwright-core';
import { expect, vi } from 'vitest';
import { people } from '../backoffice/demo/staff';
import type { RunningBackOffice } from '../backoffice/server';
import type { ServedPage } from '../scripts/servePage';
import { servePage } from '../scripts/servePage';
import type { TestBrowser } from './browser';
import { newProfile, openBrowser, removeProfile } from './browser';
import { TEST_PAGE } from './buildPage';
import type { TillHandle } from './page/entry';

type State = ReturnType<TillHandle['state']>;

/** A till in a browser of its own, with a profile that lasts as long as the test. */
export class Till {
  /** What the page complained of: exceptions and errors on its console. */
  readonly errors: string[] = [];
  page!: Page;
  private browser!: TestBrowser;

  private constructor(
    private readonly served: ServedPage,
    private readonly profile: string,
  ) {}

  static async open(office: RunningBackOffice): Promise<Till> {
    const till = new Till(await servePage({ api: office.address, folder: TEST_PAGE }), await newProfile());
    await till.start();
    return till;
  }

  get context(): BrowserContext {
    return this.browser.context;
  }

  async start(): Promise<void> {
    this.browser = await openBrowser(this.profile);
    this.page = this.context.pages()[0] ?? (await this.context.newPage());
    this.page.on('console', (message) => message.type() === 'error' && this.errors.push(message.text()));
    this.page.on('pageerror', (error) => this.errors.push(String(error)));
    await this.page.goto(this.served.address);
    await this.until((state) => state.session.rehydrated);
  }

  /** The machine loses its power; `start` switches it on again. */
  kill(): Promise<void> {
    return this.browser.kill();
  }

  async close(): Promise<void> {
    await this.kill();
    await this.served.stop();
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

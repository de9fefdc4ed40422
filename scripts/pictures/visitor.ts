import type { Locator, Page } from 'playwright-core';
import type { CardTerminal } from '../../backoffice/cardTerminal';
import { productNamed } from '../../backoffice/demo/catalog';
import { BAR } from '../../backoffice/demo/places';
import { people } from '../../backoffice/demo/staff';
import type { ConfigEntry } from '../../backoffice/routes/configuration';
import { entryKey, POS } from '../../backoffice/routes/configuration';
import type { RunningBackOffice } from '../../backoffice/server';
import { LANGUAGE_CODES } from '../../src/core/constants/codes';
import type { Language } from '../../src/translations/languages';
import { Waiter } from '../../tests/waiter';

interface VisitedTill {
  page: Page;
  office: RunningBackOffice;
  /** Where guests pay by card; its `courses` say what becomes of the next payments. */
  terminal: CardTerminal;
  /** The language of the pictures. */
  language: Language;
}

/** The ways back of two pages lie at one place: pressed any faster, the till takes the second for a double press. */
const BETWEEN_PRESSES = 300;

/** Walks through the till to show it, as somebody who may do everything. */
export class Visitor extends Waiter<VisitedTill> {
  constructor(till: VisitedTill) {
    super(till, 'Marta Keller');
  }

  at(testId: string | RegExp): Locator {
    return this.page.getByTestId(testId).first();
  }

  text(words: string | RegExp): Locator {
    return this.page.getByText(words, { exact: true }).first();
  }

  get dialog(): Locator {
    return this.page.getByRole('dialog').last();
  }

  /** A press on something in the dialog that is open. */
  async choose(...names: (string | RegExp)[]): Promise<void> {
    for (const name of names) await this.dialog.getByText(name, { exact: true }).first().click();
  }

  /** Binds the till, without a look at the screens on the way. */
  async bind(cashpointId = BAR): Promise<void> {
    const code = this.till.office.tables.get('cashpoints', cashpointId)?.activationCode ?? '';
    await this.page.evaluate((activationCode) => globalThis.till.activate(activationCode), code);
    await this.until(() => globalThis.till.state().dataSync.dataLoaded);
  }

  /** A setting of the shop that its demo doesn't have. */
  set(keyword: string, value: Partial<ConfigEntry>): void {
    const entry = { section: POS, keyword, ...value };
    this.till.office.tables.put('configuration', entryKey(entry), entry);
  }

  /** Has papers speak the language of the pictures, too. The screens do so until somebody comes in. */
  printInLanguage(): void {
    const { language } = this.till;
    this.set('nationalLang', {
      textValue: Object.entries(LANGUAGE_CODES).find(([, known]) => known === language)?.[0],
    });
  }

  async beginWork(cashpointId = BAR): Promise<void> {
    await this.bind(cashpointId);
    await this.comeIn();
    await this.press('100 €', 'Start shift', 'Yes');
    await this.button('New invoice').waitFor();
  }

  async comeIn(firstName = 'Marta'): Promise<void> {
    await this.until(() => Boolean(globalThis.till?.state().session.rehydrated));
    // Until then the till may still choose another language.
    await this.page.locator('#splash-overlay').waitFor({ state: 'detached', timeout: 120_000 });
    const person = people.find(({ name }) => name.startsWith(firstName));
    if (!person) throw new Error(`Nobody is called ${firstName}`);
    await this.page.evaluate(({ id, password }) => globalThis.till.logIn(id, password), person);
    await this.until(() => Boolean(globalThis.till.state().waiter.activeWaiter));
  }

  /** The same person begins anew, with nothing open and no messages. */
  async startAgain(): Promise<void> {
    await this.page.reload();
    await this.comeIn();
    await this.until(() => globalThis.till.state().offline.online);
  }

  async until(isSo: () => boolean): Promise<void> {
    for (const end = Date.now() + 120_000; Date.now() < end; ) {
      if (await this.page.evaluate(isSo)) return;
      await this.page.waitForTimeout(100);
    }
    throw new Error(`This never came: ${isSo}`);
  }

  /** Closes whatever is open, and goes back to where everybody begins. */
  async goHome(): Promise<void> {
    const home = this.button('Invoices');
    if (!(await this.leaveAll(home))) {
      // Some questions want an answer.
      await this.page.reload({ timeout: 60_000 });
      await this.comeIn();
    }
    await home.click();
    await this.button('New invoice').waitFor();
  }

  private async leaveAll(home: Locator): Promise<boolean> {
    const { page } = this;
    for (const end = Date.now() + 20_000; Date.now() < end; ) {
      const isCovered = (await page.getByRole('dialog').count()) > 0;
      if (!isCovered && (await home.count()) > 0) return true;
      const way = isCovered
        ? this.dialog.getByRole('button', { name: /^(Close|Cancel|No|Do not add)$/ })
        : this.button('Back');
      // It may be on its way out already.
      if (await way.count())
        await way
          .first()
          .click({ timeout: 2000 })
          .catch(() => {});
      else await page.keyboard.press('Escape');
      await page.waitForTimeout(BETWEEN_PRESSES);
    }
    return false;
  }

  /** Another page of the till: of the tabs at its side, or of those behind "Actions". */
  async open(tab: string | RegExp, action?: string): Promise<void> {
    await this.goHome();
    for (const name of action ? [tab, action] : [tab]) {
      await this.page.getByRole('navigation').getByRole('button', { name, exact: true }).click();
    }
  }

  /** A new bill with these on it. */
  async openBill(...dishes: string[]): Promise<void> {
    await this.goHome();
    const [first = 'Espresso', ...others] = dishes;
    const { productId, price = 0 } = productNamed(first);
    const invoiceNo = await this.page.evaluate((sale) => globalThis.till.sell(sale), { productId, price });
    await this.at(`invoice:${invoiceNo}`).click();
    await this.button('Menu').waitFor();
    await this.press(...others);
  }

  /** What the guest sees meanwhile, on a screen of their own. */
  async openGuestDisplay(): Promise<Page> {
    const display = await this.page.context().newPage();
    await display.goto(`${new URL(this.page.url()).origin}/?secondaryDisplay=true`);
    return display;
  }

  /** What a bill can do beside its products. */
  async openFunction(name: string | RegExp, ...dishes: string[]): Promise<void> {
    await this.openBill(...dishes);
    await this.press('Menu');
    await this.dialog.getByRole('button', { name, exact: true }).click();
  }

  /** A new bill of a client, to whom the last press leads. */
  async openBillOf(client: string, ...dishes: string[]): Promise<void> {
    await this.openFunction('Clients', ...dishes);
    await this.findClient(client);
    await this.at('clientName').waitFor();
  }

  async findClient(client: string): Promise<void> {
    await this.at('client-search').fill(client);
    await this.press(new RegExp(client));
  }

  async openPayment(way?: string, ...dishes: string[]): Promise<void> {
    await this.openBill(...dishes);
    await this.at('to-pay-button').click();
    // The bill behind has buttons of the same names.
    if (way) await this.at('paymentTypesList').getByRole('button', { name: way, exact: true }).click();
  }
}

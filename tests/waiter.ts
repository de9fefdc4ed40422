import type { Locator, Page } from 'playwright-core';
import { people } from '../backoffice/demo/staff';
import type { Till } from './till';

/** Somebody at a till, who knows of it only what stands on its screen. */
export class Waiter<AnyTill extends { page: Page } = Till> {
  constructor(
    readonly till: AnyTill,
    private readonly name: string,
  ) {}

  get page(): Page {
    return this.till.page;
  }

  button(name: string | RegExp): Locator {
    return this.page.getByRole('button', { name, exact: true });
  }

  async press(...names: (string | RegExp)[]): Promise<void> {
    for (const name of names) await this.button(name).click();
  }

  /** As a scanner does: no key waits until the till is done with the one before it. */
  async type(text: string): Promise<void> {
    const { keyboard } = this.page;
    await Promise.all([...[...text].map((character) => keyboard.type(character)), keyboard.press('Enter')]);
  }

  /** From a till that has just been set up to its list of open bills. */
  async startDay(activationCode: string, ...notes: string[]): Promise<void> {
    await this.page.getByRole('textbox').first().click();
    await this.type(activationCode);
    await this.logIn();
    await this.press(...notes, 'Start shift', 'Yes');
    // The question for the shift has a "Log out" of its own.
    await this.button('New invoice').waitFor();
  }

  async logIn(): Promise<void> {
    await this.press(this.name);
    await this.type(passwordOf(this.name));
  }

  /** A dish whose side dish has to be chosen. */
  async order(dish: string, ...choices: string[]): Promise<void> {
    await this.press(dish);
    const dialog = this.page.getByRole('dialog', { name: dish });
    for (const choice of choices) await dialog.getByText(choice, { exact: true }).click();
    await dialog.getByRole('button', { name: 'Confirm' }).click();
  }

  /** On the terrace a new bill begins with questions: for how many, and on what occasion. */
  async answer(guests: string, occasion: string): Promise<void> {
    const dialog = this.page.getByRole('dialog', { name: 'New invoice' });
    await dialog.getByRole('button', { name: guests, exact: true }).click();
    await dialog.getByText(occasion, { exact: true }).click();
    for (const name of ['Next', 'Confirm']) await dialog.getByRole('button', { name }).click();
  }

  async chooseCourse(name: string): Promise<void> {
    await this.page.getByRole('radio', { name }).click();
  }

  async find(phrase: string, product: RegExp): Promise<void> {
    await this.press('Search products');
    await this.page.getByRole('dialog').getByRole('textbox').fill(phrase);
    await this.press(product);
  }

  /** The messages that stay until somebody closes them. */
  async openMessages(): Promise<Locator> {
    await this.page.getByTestId('messageLine').click();
    return this.page.getByRole('dialog', { name: 'Messages' });
  }

  /** A manager steps in; another press on "Superuser" lets them out again. */
  async callManager(name: string): Promise<void> {
    await this.press('Superuser', name);
    await this.type(passwordOf(name));
    await this.page.getByRole('dialog').waitFor({ state: 'hidden' });
  }

  /** Takes the whole of what is left in one way, or as much as is typed. */
  async pay(way: string, ...keys: string[]): Promise<void> {
    await this.press(way, ...keys, 'Confirm');
  }

  /** The bill is paid: gives back the change, and the receipt. */
  async finish(change = 'Invoice paid'): Promise<void> {
    const dialog = this.page.getByRole('dialog', { name: 'Payment successful' });
    await dialog.getByText(change).waitFor();
    await dialog.getByRole('checkbox', { name: 'Print receipt' }).click();
    await dialog.getByRole('button', { name: 'Confirm' }).click();
  }
}

function passwordOf(name: string): string {
  const person = people.find((each) => each.name === name);
  if (!person) throw new Error(`Nobody is called ${name}`);
  return person.password;
}

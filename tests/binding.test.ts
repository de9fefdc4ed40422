/*
 * Takes a till through every way of being bound to a cashpoint: by a typed code, by a scanned one
 * and by the company's login, then through a restart, a log-out and a takeover. Most tests share
 * one till and start on the screen where the previous one left it, so they can't be reordered or
 * run singly. What the screen says is looked up with `translate`, and what the back office
 * believes is read from its tables. The last test searches everything kept and logged for the
 * secrets typed before it.
 */
import { afterAll, beforeAll, expect, it } from 'vitest';
import type { BarcodeCamera } from '@/core/platform/barcodeCamera';
import type { PlainTranslationKey } from '@/translations/key';
import { translate } from '@/translations/translate';
import { administrator } from '../backoffice/demo/demo';
import { passwordHash } from '../backoffice/routes/access';
import type { RunningBackOffice } from '../backoffice/server';
import { startBackOffice } from '../backoffice/server';
import { Till } from './till';

const BAR = 1;
const TERRACE = 2;
/** Words that stand nowhere else, so that they can be searched for. */
const ADA = { name: 'Ada Lindqvist', password: 'diplodocus' };
const COMPANY_PASSWORD = 'stegosaurus';
const WRONG = { code: '987612345098', password: 'tyrannosaurus' };

let office: RunningBackOffice;
let till: Till;

beforeAll(async () => {
  office = await startBackOffice();
  // The passwords are set before the till opens, so that it meets them from its first request on.
  office.tables.edit('company', 'own', { clientSecret: COMPANY_PASSWORD });
  office.tables.edit('users', 11, { salt: '', hash: passwordHash(ADA.password, '') });
  till = await Till.open(office);
});
afterAll(async () => {
  await till?.close();
  await office.stop();
});

/**
 * `exact` keeps a label from also matching a longer one that contains it.
 */
const button = (label: PlainTranslationKey) => till.page.getByRole('button', { name: translate(label), exact: true });
const goOn = () => button('labels.button.continue').click();
/**
 * `first` is needed because Playwright refuses to wait on a locator that matches several elements.
 */
const isTold = (text: PlainTranslationKey) => till.page.getByText(translate(text)).first().waitFor();
const cashpoint = (id: number) => till.page.getByTestId(`cashpoint-${id}`);
/**
 * Loaded data alone isn't enough: the tests that follow also need the till to be online.
 */
async function isLoaded(): Promise<void> {
  await till.until((state) => state.dataSync.dataLoaded);
  await till.untilOnline();
}
const deviceOf = (id: number) => office.tables.get('cashpoints', id)?.posDeviceId;

/**
 * The empty default covers a cashpoint that isn't found, since its code is then undefined. The
 * keys go to whichever field has the focus, so the first one is clicked beforehand.
 */
async function typeCode(code = ''): Promise<void> {
  await till.page.getByTestId('activation-code-0').click();
  await till.page.keyboard.type(code);
  await goOn();
}

const chooseCompanyLogin = () => till.page.getByRole('tab', { name: translate('labels.auth.credentialsTab') }).click();

async function logInToCompany(password: string): Promise<void> {
  await till.page.getByTestId('username').fill(administrator.clientId);
  await till.page.getByTestId('password').fill(password);
  await till.page.keyboard.press('Enter');
}

/**
 * Needs the screen that lists the users, logs in there as Ada and returns once the tabs of the
 * settings are drawn.
 */
async function openSettings(): Promise<void> {
  await till.page.getByRole('button', { name: ADA.name }).first().click();
  await till.page.keyboard.type(ADA.password);
  await till.page.keyboard.press('Enter');
  await button('labels.posActions.posActions').click();
  await till.page.getByText(translate('labels.settings.title'), { exact: true }).click();
  await till.page.getByRole('tab', { name: translate('labels.posActions.data') }).waitFor();
}

/**
 * Needs the settings to be open. `way` is the label of the button that decides whether the device
 * is forgotten, too. It returns when the activation screen is back.
 */
async function leaveCompany(way: PlainTranslationKey): Promise<void> {
  await button('labels.posActions.admin').click();
  await button(way).click();
  await till.page
    .getByRole('dialog')
    .getByRole('button', { name: translate('labels.auth.confirmLogOut') })
    .click();
  await isTold('labels.auth.enterActivationCode');
}

it('a wrong code and a missing network are told, and the right code binds the till', async () => {
  await typeCode(WRONG.code);
  await isTold('labels.auth.activationCodeInvalid');
  // Without a count the disturbance lasts until the returned function is called.
  const isBack = office.disturbances.add('POST activate', { kind: 'cutBefore' });
  // The wrong code is still in the fields, so pressing the button again is enough to make a new
  // request.
  await goOn();
  await isTold('labels.auth.activationFailed');
  isBack();
  await typeCode(office.tables.get('cashpoints', BAR)?.activationCode);
  await isLoaded();
  await till.page.getByRole('button', { name: ADA.name }).waitFor();
});

it('a handheld is bound by the code that its camera sees', async () => {
  // A second till beside the shared one, which stays bound to the bar. The function stands in for
  // the shell of a handheld and its camera.
  const handheld = await Till.open(office, () => {
    globalThis.handheldPlatform = 'android';
    const barcodeCamera: BarcodeCamera = {
      isThere: async () => true,
      open(_place, { onCode }) {
        // The code comes a moment after `open` has returned, as from a real camera, so the caller
        // already holds the function that closes it.
        const seen = setTimeout(() => onCode({ data: '222233334444', type: 'qr' }));
        return () => clearTimeout(seen);
      },
    };
    globalThis.tillShell = { barcodeCamera };
  });
  try {
    // Scanning alone doesn't bind the till; the code must still be confirmed.
    for (const label of ['labels.auth.scanQr', 'labels.button.continue'] as const) {
      await handheld.page.getByRole('button', { name: translate(label), exact: true }).click();
    }
    // The scanned code belongs to the terrace, so cashpoint 2 proves that it was used.
    await handheld.until((state) => state.cashpoint.assigned?.cashpointId === 2 && state.dataSync.dataLoaded);
  } finally {
    // Closed even when a step above fails, so that no second till runs on beside the later tests.
    await handheld.close();
  }
});

it('keeps what was set on this device, and its cashpoint, through a restart', async () => {
  await openSettings();
  await till.page.getByRole('tab', { name: translate('labels.posActions.application') }).click();
  await till.page.getByTestId('theme-dark').click();
  // The kill gives the till no time to finish, so the theme must have been written before it.
  await till.page.evaluate(() => globalThis.till.saved());
  await till.kill();
  await till.start();
  await till.page.getByRole('button', { name: ADA.name }).first().waitFor();
  await till.until(
    (state) => state.localConfig.theme.variant === 'dark' && state.cashpoint.assigned?.cashpointId === 1,
  );
});

it('a log-out keeps the cashpoint for this device; a forgotten device gives it back', async () => {
  await openSettings();
  await leaveCompany('labels.posActions.logOutFromCompany');
  // The device is still on record at the office, although the till has left the company.
  expect(deviceOf(BAR)).toBeTruthy();
  await chooseCompanyLogin();
  await logInToCompany(COMPANY_PASSWORD);
  // No cashpoint is chosen after this login: the data loads at once because the device still has
  // its own.
  await isLoaded();
  await openSettings();
  await leaveCompany('labels.posActions.logOutFromCompanyAndForgetDevice');
  // Polled, because the activation screen may appear before the office has let the cashpoint go.
  await expect.poll(() => deviceOf(BAR)).toBeNull();
});

it('a company whose cashpoints are all taken offers them under "all", and asks before it takes one over', async () => {
  await chooseCompanyLogin();
  await logInToCompany(WRONG.password);
  await isTold('labels.auth.incorrectCredentials');
  for (const { cashpointId } of office.tables.all('cashpoints')) {
    // Every cashpoint gets a foreign device, so the list of free ones is empty and a takeover is
    // the one way in.
    office.tables.edit('cashpoints', cashpointId, { posDeviceId: 'another device' });
  }
  await logInToCompany(COMPANY_PASSWORD);
  await isTold('labels.deviceActivation.noCashpoints');
  // The button's label carries the number of cashpoints, so it is found by the 3 in it.
  await till.page.getByRole('button', { name: /3/ }).click();
  await cashpoint(TERRACE).click();
  office.disturbances.add('POST registerDevice', { kind: 'refuse', status: 500 }, 1);
  // The first round meets the single refusal and must say so; the second confirms again, with the
  // cashpoint still chosen, and succeeds.
  for (const isRefused of [true, false]) {
    await button('labels.button.confirm').click();
    await till.page
      .getByRole('dialog')
      .getByRole('button', { name: translate('labels.button.confirm') })
      .click();
    if (isRefused) await isTold('labels.deviceActivation.failed');
  }
  await isLoaded();
  // Compared with the foreign name, as the test doesn't know this device's own identifier.
  expect(deviceOf(TERRACE)).not.toBe('another device');
});

// Comes last on purpose: it can find only what the tests before it have typed.
it('keeps no typed password or code, neither here nor at the back office', async () => {
  const kept = await till.page.evaluate(() => globalThis.till.everythingKept());
  const sent = JSON.stringify([office.tables.all('deviceLog'), office.tables.all('actionLog')]);
  // The refusals themselves are in the log, so it is the right place to look.
  expect(kept.includes('URL=register')).toBe(true);
  const codes = [WRONG.code, office.tables.get('cashpoints', BAR)?.activationCode ?? ''];
  // A code might also be kept as it is written for people: 987612345098 becomes 9876-1234-5098.
  // The lookahead asks for another digit, so no dash is put at the end.
  const written = codes.map((code) => code.replace(/(\d{4})(?=\d)/g, '$1-'));
  const typed = [...codes, ...written, WRONG.password, COMPANY_PASSWORD, ADA.password];
  // Comparing the found ones with an empty list makes a failure name what was kept.
  expect(typed.filter((secret) => (kept + sent).includes(secret))).toEqual([]);
});

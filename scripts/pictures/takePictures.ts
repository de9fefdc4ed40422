/*
 * Pictures the till's screens in one language and reports what is wrong with them. takePictures
 * builds the page once and lets three walkers share a list of areas; for each area visit opens a
 * shop, a server and a browser context, runs begin and then the stops in order. At each stop
 * takePicture goes through the sizes and gathers faults, and keepPapers stores what was printed.
 * Stops find buttons by their English names, so the page speaks English between pictures and the
 * wanted language only during them.
 */
import { mkdir, mkdtemp, readFile, rm, writeFile } from 'node:fs/promises';
import type { Browser, Page } from 'playwright-core';
import { chromium } from 'playwright-core';
import type { Language } from '../../src/translations/languages';
import { LANGUAGES } from '../../src/translations/languages';
import { buildPage } from '../../tests/buildPage';
import { needBrowser } from '../browser';
import { servePage } from '../servePage';
import { outsideMarks } from './marks';
import { openShop, wordsOf } from './shop';
import type { Area } from './stops';
import { areas } from './stops';
import { Visitor } from './visitor';

/** The widest first, as the stops are walked through in it: some dialogs close where a phone has another layout. */
const SIZES = {
  desktop: { width: 1366, height: 768 },
  tablet: { width: 1100, height: 800 },
  phone: { width: 390, height: 844 },
};

/** On a busy machine more of them take each other's time. */
const AT_ONCE = 3;

/** The clicks of a busy machine take their time. */
const PATIENCE = 20_000;

/** What is wrong, by stop. */
type Findings = Record<string, string[]>;

/** Waits until nothing new comes for a moment, as what was loaded meanwhile, and whatever moves has arrived. */
const comeToRest = (page: Page) =>
  page.evaluate(async () => {
    const wait = (milliseconds: number) => new Promise((done) => setTimeout(done, milliseconds));
    let changed = performance.now();
    const watch = new MutationObserver(() => {
      changed = performance.now();
    });
    watch.observe(document.body, { childList: true, subtree: true, characterData: true });
    const end = changed + 2000;
    // Ends after 150 quiet milliseconds, or after two seconds if changes never cease. A change 100
    // milliseconds in, for example, moves the earliest end to 250.
    while (performance.now() < Math.min(end, changed + 150)) await wait(50);
    watch.disconnect();
    await document.fonts.ready;
    for (const animation of document.getAnimations()) {
      // Others follow how far a list has been scrolled.
      if (animation.timeline !== document.timeline) continue;
      // An endless animation has no end to jump to, and finish() would throw.
      if (animation.effect?.getComputedTiming().endTime !== Number.POSITIVE_INFINITY) animation.finish();
    }
    // The first callback still runs before its frame is painted; by the second, one frame has been
    // drawn.
    await new Promise((drawn) => requestAnimationFrame(() => requestAnimationFrame(drawn)));
  });

const countDialogs = (page: Page): Promise<number> => page.getByRole('dialog').count();

/** Gives what is wrong with the screen that stands there. `goAgain` leads back to a dialog that a phone has closed. */
async function takePicture(
  visitor: Visitor,
  file: string,
  shopsWords: string[],
  goAgain: () => Promise<unknown>,
): Promise<string[]> {
  const { page, language } = visitor.till;
  // Tells whether a text consists of the shop's own words, which no dictionary has to know. "1x
  // Espresso" becomes "1x" and passes, as no two letters stand together; "Espresso sold out"
  // leaves "sold out" and doesn't. A longer word has to come before one it contains, or its rest
  // would be left over.
  const isShops = (text: string) =>
    !/\p{L}{2}/u.test(
      shopsWords.reduce((rest, word) => (rest.includes(word) ? rest.replaceAll(word, ' ') : rest), text),
    );
  const wrong = new Map<string, string[]>();
  // A fault is kept once with all the sizes that show it, as in "... (desktop, phone)".
  const note = (fault: string, device: string) => wrong.set(fault, [...(wrong.get(fault) ?? []), device]);
  const speak = async (spoken: Language | 'marks'): Promise<void> => {
    await page.evaluate((spoken) => globalThis.pictures.speak(spoken), spoken);
    await comeToRest(page);
  };
  // Letters are checked in the language itself, then the page is switched to marks, where any text
  // outside them comes from no dictionary. The language is set back at the end, as the other sizes
  // are still to be pictured.
  const listForeign = async (): Promise<void> => {
    const letters = await page.evaluate(() => globalThis.pictures.lackingLetters());
    if (letters.length > 0) note(`letters of another face: ${letters.join(' ')}`, 'desktop');
    await speak('marks');
    for (const text of await page.evaluate(() => globalThis.pictures.listTexts())) {
      for (const piece of outsideMarks(text)) {
        if (!isShops(piece)) note(`in no dictionary: ${piece}`, 'desktop');
      }
    }
    await speak(language);
  };
  const openAgain = async (): Promise<void> => {
    await page.evaluate(() => globalThis.pictures.clearMessages());
    page.setDefaultTimeout(PATIENCE / 2);
    // A failure is swallowed here: the picture is then taken of whatever stands there. Only half
    // the usual patience is spent on it, ten seconds for each wait.
    await goAgain().catch(() => {});
    page.setDefaultTimeout(PATIENCE);
    await comeToRest(page);
  };
  await comeToRest(page);
  await speak(language);
  // Counted before the sizes change, as the measure for whether a dialog has been lost.
  const dialogs = await countDialogs(page);
  for (const [device, size] of Object.entries(SIZES)) {
    await page.setViewportSize(size);
    await comeToRest(page);
    await page.evaluate(() => globalThis.pictures.repeatSentences());
    if ((await countDialogs(page)) < dialogs) {
      // The stop is walked again to bring the dialog back, and it looks for English names.
      await speak('en');
      await openAgain();
      await speak(language);
    }
    for (const { text, what } of await page.evaluate(() => globalThis.pictures.findFaults())) {
      if (!isShops(text)) note(`${what}: ${text}`, device);
    }
    await page.screenshot({ path: `${file}-${device}.png`, animations: 'disabled' });
    if (device === 'desktop') await listForeign();
  }
  await page.setViewportSize(SIZES.desktop);
  await page.evaluate(() => {
    globalThis.pictures.clearMessages();
    return globalThis.pictures.speak('en');
  });
  // The next stop may go on from here.
  await comeToRest(page);
  // The widest size is back by now, so a dialog that a phone closed can be opened again for the
  // next stop.
  if ((await countDialogs(page)) < dialogs) await openAgain();
  return [...wrong].map(([fault, devices]) => `${fault} (${devices.join(', ')})`);
}

/** Another window speaks the shop's language by itself, and has a screen of one size. */
async function pictureWindow(page: Page, file: string): Promise<string[]> {
  await comeToRest(page);
  await page.screenshot({ path: `${file}.png` });
  const faults = await page.evaluate(() => globalThis.pictures.findFaults());
  // Closing the window is left to this function, so a stop that returns one must open a new one
  // each time.
  await page.close();
  return faults.map(({ text, what }) => `${what}: ${text}`);
}

async function keepPapers(page: Page, file: string): Promise<void> {
  // The papers come as base64 and are numbered from 1, in the order they are given.
  const papers = await page.evaluate(() => globalThis.pictures.takePapers());
  for (const [index, paper] of papers.entries()) {
    await writeFile(`${file}-paper${index + 1}.png`, Buffer.from(paper, 'base64'));
  }
}

interface Surroundings {
  browser: Browser;
  /** The folder of the built page. */
  pages: string;
  language: Language;
  folder: string;
  /** "payment" for all stops of an area, "payment/cash" for one; all of them when there are none. */
  only: readonly string[];
}

/**
 * With "payment/cash" only that stop is wanted, with "payment" all of that area, and with an empty
 * list everything.
 */
const isWanted = (only: readonly string[], area: string, stop: string): boolean =>
  only.length === 0 || only.includes(area) || only.includes(`${area}/${stop}`);

const notReached = (error: unknown): string => `NOT REACHED: ${String(error).split('\n', 3).join(' ')}`;

/** Walks through an area at a till of its own, and gives what is wrong at each stop. */
async function visit(name: string, { isHandheld, begin, stops }: Area, around: Surroundings): Promise<Findings> {
  const { browser, pages, language, folder, only } = around;
  // Keeps the order of the stops, so its last entry tells how far to walk. For "payment/cash" that
  // means ways and cash, of which only cash is pictured.
  const wanted = Object.keys(stops).filter((stop) => isWanted(only, name, stop));
  const found: Findings = {};
  // Each area has a shop of its own, so areas walked at the same time can't disturb each other's
  // tables.
  const shop = await openShop();
  const { office, terminal, devices } = shop;
  const api = office.address;
  const served = await servePage({ api, businessRegister: api.slice(0, -1), folder: pages, devices });
  const context = await browser.newContext({ viewport: SIZES.desktop, bypassCSP: true });
  context.setDefaultTimeout(PATIENCE);
  if (isHandheld) {
    // An init script runs before the page's own scripts, so the till finds itself on a handheld
    // from the start.
    await context.addInitScript(() =>
      Object.assign(globalThis, { handheldPlatform: 'android', handheldPlatformVersion: '33' }),
    );
  }
  try {
    const page = await context.newPage();
    await page.goto(served.address, { timeout: 60_000 });
    const visitor = new Visitor({ page, office, terminal, language });
    await begin(visitor);
    // A stop may go on from the one before it, so that one is visited, too.
    for (const [stop, go] of Object.entries(stops).slice(0, Object.keys(stops).indexOf(wanted.at(-1) ?? '') + 1)) {
      const file = `${folder}/${name}-${stop}`;
      try {
        // A stop that returns a page is pictured there, even if it was only on the way to a wanted
        // one, as this also closes the window.
        const elsewhere = await go(visitor);
        if (elsewhere) {
          found[stop] = await pictureWindow(elsewhere, file);
        } else if (wanted.includes(stop)) {
          found[stop] = await takePicture(visitor, file, wordsOf(office), () => go(visitor));
          await keepPapers(page, file);
        }
      } catch (error) {
        await page.screenshot({ path: `${file}-failed.png` });
        // One stop that fails doesn't end the walk; the next is tried from the screen that is
        // left.
        found[stop] = [notReached(error)];
      }
      console.log(`${name}/${stop}`);
    }
  } catch (error) {
    // Reached when the page or begin fails, and then no stop is visited.
    found.begin = [notReached(error)];
  } finally {
    await context.close();
    await served.stop();
    await shop.close();
  }
  return found;
}

/** Lays the new findings over those of earlier runs. */
async function writeReport(folder: string, found: Record<string, Findings>): Promise<void> {
  const file = `${folder}/findings.json`;
  // A first run has no findings yet and starts from an empty object.
  const all: Record<string, Findings> = JSON.parse(await readFile(file, 'utf8').catch(() => '{}'));
  // Merged stop by stop: one visited again replaces its old findings, even with an empty list, and
  // the others are kept.
  for (const [area, stops] of Object.entries(found)) all[area] = { ...all[area], ...stops };
  await writeFile(file, JSON.stringify(all, null, 2));
  const listOf = (findings: Record<string, Findings>) =>
    Object.entries(findings)
      .flatMap(([area, stops]) => Object.entries(stops).map(([stop, wrong]) => [`${area}/${stop}`, wrong] as const))
      .flatMap(([stop, wrong]) => (wrong.length > 0 ? [`\n${stop}`, ...wrong.map((each) => `  ${each}`)] : []))
      .join('\n');
  // The file lists the faults of all runs so far, the console only those of this one. Stops
  // without faults are left out.
  await writeFile(`${folder}/report.txt`, listOf(all));
  console.log(listOf(found));
}

export async function takePictures(spoken: string, only: string[]): Promise<void> {
  const language = LANGUAGES.find((known) => known === spoken);
  if (!language) throw new Error(`Say first which language: ${LANGUAGES.join(', ')}`);
  const isVisited = ([name, { stops }]: [string, Area]) =>
    Object.keys(stops).some((stop) => isWanted(only, name, stop));
  // An area with no wanted stop is dropped here, before a shop is opened for it.
  const left = Object.entries(areas).filter(isVisited);
  if (left.length === 0) throw new Error(`The areas are ${Object.keys(areas).join(', ')}`);

  const folder = `dist/pictures/${language}`;
  await mkdir(folder, { recursive: true });
  const pages = await mkdtemp('dist/pictures/page-');
  const found: Record<string, Findings> = {};
  try {
    await buildPage(pages, '/scripts/pictures/page.ts');
    const browser = await chromium.launch({ executablePath: needBrowser() });
    const around = { browser, pages, language, folder, only };
    const walk = async (): Promise<void> => {
      // Taking an area off the list happens without a pause in between, so no two walkers get the
      // same one. Each goes on until the list is empty.
      for (let next = left.shift(); next; next = left.shift()) found[next[0]] = await visit(...next, around);
    };
    // The browser closes when all walkers are done, or as soon as one of them throws.
    await Promise.all(Array.from({ length: AT_ONCE }, walk)).finally(() => browser.close());
  } finally {
    // The built page is removed in either case, whereas the report is written only if nothing was
    // thrown.
    await rm(pages, { recursive: true });
  }
  await writeReport(folder, found);
  console.log(`\nThe pictures are in ${folder}, all that was found so far in ${folder}/report.txt`);
}

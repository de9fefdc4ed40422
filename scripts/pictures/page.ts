// The till's page with a handle that changes what it speaks, whatever stands on it.
import '../../tests/page/entry';
import { isWebSecondaryDisplay } from '@/core/platform/platform';
import { store } from '@/core/store/holder';
import { clearToaster, staysUntilClosed, toaster } from '@/core/toaster/toaster';
import type { ToasterOptions } from '@/core/toaster/types';
import { systemClock } from '@/core/utils/clock';
import { setAdData } from '@/features/config/actions';
import type { AdData } from '@/features/config/types';
import type { OutputList } from '@/features/printing/layout/tokens';
import { renderReceiptOnCanvas } from '@/features/printing/picture/renderReceipt';
import { loadDictionary } from '@/translations/dictionaries';
import { en } from '@/translations/en';
import type { Language } from '@/translations/languages';
import { setLanguage } from '@/translations/setLanguage';
import type { Filling } from '@/translations/texts';
import { i18n } from '@/translations/translate';
import { handheld } from './handheld';
import { findFaults, lackingLetters, listTexts } from './look';
import { markTexts } from './marks';
import { scale } from './scale';
import { findUpdate } from './windowsHost';

/** What was said in English, and how it came about: a message that stands on the screen already is said again. */
const said = new Map<string, [key: string, filling?: Filling]>();
const say = i18n.t.bind(i18n);
i18n.t = (key, filling) => {
  const text = say(key, filling);
  if (i18n.locale === 'en') said.set(text, [key, filling]);
  return text;
};

const marked = markTexts(en);

/** The messages that stood there in English, by their ids. */
const messages = new Map<string, string>();

const HOUR = 3_600_000;

/** They stay as long as they are looked at, each where it stands at the till. */
function repeatMessages(): void {
  for (const toast of store.getState().toaster.toasts) {
    const english = messages.get(toast.id) ?? String(toast.message);
    messages.set(toast.id, english);
    const [key, filling] = said.get(english) ?? [];
    const message = key ? say(key, filling) : toast.message;
    store.dispatch(clearToaster(toast.id));
    store.dispatch({
      type: 'TOASTER_APPEAR',
      toast: { ...toast, message, duration: staysUntilClosed(toast) ? 0 : HOUR },
    });
  }
}

/** Shorter texts may be the shop's own words as well. */
const SENTENCE = 20;

/** What stands on the screen as it was once said, such as why something was refused: nothing says it again by itself. */
const sentences = new WeakMap<Node, { english: string; shown: string }>();

function repeatSentences(): void {
  const walker = document.createTreeWalker(document.body, NodeFilter.SHOW_TEXT);
  for (let node = walker.nextNode(); node; node = walker.nextNode()) {
    const shown = node.nodeValue ?? '';
    const last = sentences.get(node);
    const english = last?.shown === shown ? last.english : shown;
    const [key, filling] = said.get(english) ?? [];
    if (!key || english.length < SENTENCE) continue;
    node.nodeValue = say(key, filling);
    sentences.set(node, { english, shown: node.nodeValue });
  }
}

/** What has gone to a printer, and wasn't looked at yet. */
const papers = new Set<Readonly<OutputList>>();
if (!isWebSecondaryDisplay) {
  store.subscribe?.(() => {
    for (const { receipt } of store.getState().printers.jobs) papers.add(receipt);
  });
}

const handle = {
  /** With "marks", every text of the dictionary is English and stands between marks. */
  async speak(language: Language | 'marks'): Promise<void> {
    const isMarked = language === 'marks';
    if (!isMarked) await loadDictionary(language);
    i18n.store('en', isMarked ? marked : en);
    store.dispatch(setLanguage(isMarked ? 'en' : language));
    repeatMessages();
    await new Promise((drawn) => requestAnimationFrame(() => requestAnimationFrame(drawn)));
    repeatSentences();
  },
  /** The next picture is of something else. */
  clearMessages(): void {
    for (const id of messages.keys()) store.dispatch(clearToaster(id));
    messages.clear();
  },
  /** Draws what was printed since the last time, as for a printer that lacks the letters. */
  async takePapers(): Promise<string[]> {
    const printed = [...papers].filter((receipt) => receipt.length > 3);
    papers.clear();
    const pictures = await Promise.all(
      printed.map((receipt) => renderReceiptOnCanvas(receipt, { hasBackground: true })),
    );
    return pictures.map(({ data }) => data);
  },
  /** A message that comes too rarely to wait for it. */
  tell(key: string, type: ToasterOptions['type'], i18nOptions?: Record<string, string>): void {
    store.dispatch(toaster(key, false, i18nOptions, type, { duration: 60_000 }));
  },
  /** From now on nothing runs out, such as a countdown: a picture takes its time. */
  stopClock(): void {
    systemClock.setTimeout = () => 0 as never;
  },
  /** The guest's display shows a picture of the company's own. */
  advertise: (fileName: string) => void store.dispatch(setAdData({ fileName, fileType: 0 } as AdData)),
  repeatSentences,
  handheld,
  findUpdate,
  /** Puts goods of so many grams onto the scale that the till is built into. */
  weigh: (net: number) => scale.setState({ net }),
  findFaults,
  listTexts,
  lackingLetters,
};

export type PicturesHandle = typeof handle;

declare global {
  var pictures: PicturesHandle;
}

globalThis.pictures = handle;

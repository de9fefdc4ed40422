// What somebody who reads the screen would complain of.

export interface Fault {
  text: string;
  /** "cut off", "over its box", "over ..." */
  what: string;
}

interface Seen {
  text: string;
  element: HTMLElement;
  box: DOMRect;
  /** How much of a line's height may be missing: no letter reaches the edges of its line. */
  air: number;
}

/** Of what lies under a dialog nothing is read. */
function isOnTop(element: HTMLElement, { left, right, top, bottom }: DOMRect): boolean {
  const x = Math.min(Math.max((left + right) / 2, 1), innerWidth - 2);
  const y = Math.min(Math.max((top + bottom) / 2, 1), innerHeight - 2);
  const hit = document.elementFromPoint(x, y);
  return Boolean(hit && (hit.contains(element) || element.contains(hit)));
}

function* texts(): Generator<Seen> {
  const walker = document.createTreeWalker(document.body, NodeFilter.SHOW_TEXT);
  const range = document.createRange();
  for (let node = walker.nextNode(); node; node = walker.nextNode()) {
    const text = node.textContent?.trim();
    const element = node.parentElement;
    if (!text || !element?.checkVisibility({ opacityProperty: true, visibilityProperty: true })) continue;
    if (element.closest('script, style, noscript')) continue;
    range.selectNodeContents(node);
    const box = range.getBoundingClientRect();
    // What only screen readers say stands in a box of one dot.
    if (box.width === 0 || element.getBoundingClientRect().width <= 1) continue;
    if (isOnTop(element, box))
      yield { text, element, box, air: Number.parseFloat(getComputedStyle(element).fontSize) / 3 };
  }
}

/** The nearest box that hides what runs over it, unless it can be scrolled that way. */
function isCut({ element, box, air }: Seen): boolean {
  let isWide = true;
  let isHigh = true;
  for (let around: HTMLElement | null = element; around; around = around.parentElement) {
    const { overflowX, overflowY, display } = getComputedStyle(around);
    if (display === 'inline') continue;
    const edge = around.getBoundingClientRect();
    // As the tabs beside the one that is open.
    if (overflowX !== 'visible' && (box.left >= edge.right || box.right <= edge.left)) return false;
    if (/auto|scroll/.test(overflowX)) isWide = false;
    if (/auto|scroll/.test(overflowY)) isHigh = false;
    if (isWide && overflowX !== 'visible' && (box.right > edge.right + 1 || box.left < edge.left - 1)) return true;
    if (isHigh && overflowY !== 'visible' && (box.bottom > edge.bottom + air || box.top < edge.top - air)) return true;
  }
  return isWide && (box.right > innerWidth + 1 || box.left < -1);
}

/** A box that can be seen, such as a button; none where something between the two can be scrolled or hides the rest. */
function boxAround(element: HTMLElement): HTMLElement | null {
  for (let around: HTMLElement | null = element; around; around = around.parentElement) {
    const { borderRightWidth, backgroundColor, display, overflowX, overflowY } = getComputedStyle(around);
    const isSeen = borderRightWidth !== '0px' || !/, 0\)$|transparent/.test(backgroundColor);
    if (display !== 'inline' && isSeen) return around;
    if (overflowX !== 'visible' || overflowY !== 'visible') return null;
  }
  return null;
}

function runsOver({ element, box, air }: Seen): boolean {
  const edge = boxAround(element)?.getBoundingClientRect();
  if (!edge) return false;
  return box.right > edge.right + 1 || box.left < edge.left - 1 || box.bottom > edge.bottom + air;
}

const covers = (one: Seen, other: Seen): boolean =>
  !one.element.contains(other.element) &&
  !other.element.contains(one.element) &&
  Math.min(one.box.right, other.box.right) - Math.max(one.box.left, other.box.left) > 2 &&
  Math.min(one.box.bottom, other.box.bottom) - Math.max(one.box.top, other.box.top) > one.air + other.air;

export function findFaults(): Fault[] {
  const seen = [...texts()];
  const faults: Fault[] = [];
  for (const [index, each] of seen.entries()) {
    const { text } = each;
    if (isCut(each)) faults.push({ text, what: 'cut off' });
    else if (runsOver(each)) faults.push({ text, what: 'over its box' });
    const neighbour = seen.slice(index + 1).find((other) => covers(each, other));
    if (neighbour) faults.push({ text, what: `over "${neighbour.text}"` });
  }
  return faults;
}

const SAID = ['placeholder', 'aria-label', 'title', 'alt'] as const;

/** Everything that is read or said, on the screen's top or under it. */
export function listTexts(): string[] {
  const written = [...texts()].map(({ text }) => text);
  const said = [...document.querySelectorAll(SAID.map((name) => `[${name}]`).join())].flatMap((element) =>
    SAID.flatMap((name) => element.getAttribute(name) ?? []),
  );
  return [...new Set([...written, ...said])];
}

/** Whether a face says that it has a letter: "U+0-FF, U+131". */
const claims = ({ unicodeRange }: FontFace, letter: string): boolean =>
  unicodeRange.split(',').some((range) => {
    const [first = '', last = first] = range.trim().slice(2).split('-');
    const code = letter.codePointAt(0) ?? 0;
    return code >= Number.parseInt(first, 16) && code <= Number.parseInt(last, 16);
  });

/** Letters on the screen that none of the page's own faces has. One that is there looks the same whichever face would stand in for it. */
export async function lackingLetters(): Promise<string[]> {
  const letters = [...new Set(listTexts().join(''))].filter((letter) => /[\p{L}\p{P}]/u.test(letter));
  const context = document.createElement('canvas').getContext('2d');
  const widthIn = (letter: string, font: string): number => {
    if (!context) return 0;
    context.font = `40px ${font}`;
    return context.measureText(letter).width;
  };
  const faces = [...document.fonts].filter(({ family }) => !/icon/i.test(family));
  const families = [...new Set(faces.map(({ family }) => family))];
  await Promise.all(families.map((family) => document.fonts.load(`40px ${family}`, letters.join(''))));
  const isIn = (letter: string) => (family: string) =>
    faces.some((face) => face.family === family && claims(face, letter)) &&
    widthIn(letter, `${family}, monospace`) === widthIn(letter, `${family}, serif`);
  return letters.filter((letter) => !families.some(isIn(letter)));
}

/** How a note or coin is drawn. A coin of two metals has a rim of its own. */
export type MoneyLook = { kind: 'note'; color: string } | { kind: 'coin'; color: string; rim?: string };

export interface Denomination {
  /** Its value in thousandths of the currency: 100000 is a note of 100, 50 a coin of 0.05. */
  objectId: number;
  look?: MoneyLook;
}

const THOUSANDTHS = 1000;

const SILVER = '#a9b0ba';
const GOLD = '#c79a3b';
const COPPER = '#b0694a';

const note = (color: string): MoneyLook => ({ kind: 'note', color });
const coin = (color: string, rim?: string): MoneyLook => ({ kind: 'coin', color, rim });

const drawn = (list: readonly (readonly [value: number, look?: MoneyLook])[]): Denomination[] =>
  list.map(([value, look]) => ({ objectId: Math.round(value * THOUSANDTHS), look }));

const euroButtons = drawn([
  [100, note('#35845a')],
  [50, note('#c2701d')],
  [20, note('#3469ad')],
  [10, note('#b8434d')],
  [5, note('#6d7680')],
  [2, coin(GOLD, SILVER)],
  [1, coin(SILVER, GOLD)],
  [0.5, coin(GOLD)],
  [0.2, coin(GOLD)],
  [0.1, coin(GOLD)],
  [0.05, coin(COPPER)],
]);

const sarButtons = drawn([
  [500, note('#3f66a3')],
  [200, note('#7a7264')],
  [100, note('#a94a45')],
  [50, note('#3f8568')],
  [10, note('#8a6741')],
  [5, note('#75589a')],
  [2, coin(GOLD, SILVER)],
  [1, coin(SILVER, GOLD)],
  [0.5, coin(SILVER)],
  [0.25, coin(SILVER)],
  [0.1, coin(SILVER)],
  [0.05, coin(COPPER)],
  [0.01, coin(COPPER)],
]);

const arabCashButtons = drawn([[1000], [500], [200], [100], [50], [20], [10], [5], [1], [0.5], [0.25]]);

const plainButtons = euroButtons.map(({ objectId }) => ({ objectId }));

const BY_CURRENCY = new Map([
  ['EUR', euroButtons],
  ['AED', arabCashButtons],
  ['SAR', sarButtons],
]);

/** The notes and coins of a currency, the largest first. */
export const denominationsOf = (currencyCode: string): readonly Denomination[] =>
  BY_CURRENCY.get(currencyCode || 'EUR') ?? plainButtons;

/** What it is worth, as it is written on it. */
export function faceValue({ objectId }: Pick<Denomination, 'objectId'>): string {
  const value = objectId / THOUSANDTHS;
  return Number.isInteger(value) ? `${value}` : value.toFixed(2);
}

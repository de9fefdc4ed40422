import { DECIMALS_TO_ROUND, DECIMALS_TO_SHOW } from '@/core/constants/formats';

const POWERS = [1, 10, 100, 1000, 10_000, 100_000, 1_000_000];
const powerOfTen = (decimals: number): number => POWERS[decimals] ?? 10 ** decimals;

/**
 * 1.005 times 100 is 100.49999999999999 to the machine: what lies this close to a half is taken to 15 digits first. That
 * is slow, and a bill is rounded thousands of times, so all else takes the short way.
 */
function roundHalfUp(scaled: number): number {
  const isNearHalf = scaled > 1e9 || Math.abs(scaled - Math.floor(scaled) - 0.5) < 1e-5;
  return Math.round(isNearHalf ? Number(scaled.toPrecision(15)) : scaled);
}

/** The one way to round money and quantities: half away from zero, free of binary noise, never -0. */
export function precisionRound(value: number | null | undefined, decimals: number): number {
  const number = value ?? 0;
  const factor = powerOfTen(decimals);
  const rounded = roundHalfUp(Math.abs(number) * factor) / factor;
  return number < 0 && rounded !== 0 ? -rounded : rounded;
}

/** To the cent, as money is paid, compared and shown. */
export const roundMoney = (sum: number | null | undefined): number => precisionRound(sum, DECIMALS_TO_SHOW);

/** As most card terminals take it. */
export const toCents = (sum: number): number => precisionRound(sum * 100, 0);

/** To the gram: no scale and no shared dish is finer. */
export const roundQuantity = (quantity: number | null | undefined): number =>
  precisionRound(quantity, DECIMALS_TO_ROUND);

export function precisionFloor(value: number | null | undefined, decimals: number): number {
  const factor = powerOfTen(decimals);
  return Math.floor((value ?? 0) * factor) / factor || 0;
}

export const numberToFixed = (value: number | null | undefined, decimals: number = DECIMALS_TO_SHOW): string =>
  precisionRound(value, decimals).toFixed(decimals);

/** Keeps amounts of three decimals free of binary noise. */
export const subtract = (a: number, b: number): number => (a * 1000 - b * 1000) / 1000;

export const increasingSortComparator = (a: number, b: number): number => a - b;

import { DECIMALS_TO_SHOW } from '@/core/constants/formats';

/** The one way to round money and quantities: half away from zero, free of binary noise, never -0. */
export function precisionRound(value: number | null | undefined, decimals: number): number {
  const number = value ?? 0;
  const factor = 10 ** decimals;
  const scaled = Number((Math.abs(number) * factor).toPrecision(15));
  const rounded = Math.round(scaled) / factor;
  return number < 0 && rounded !== 0 ? -rounded : rounded;
}

export function precisionFloor(value: number | null | undefined, decimals: number): number {
  const factor = 10 ** decimals;
  return Math.floor((value ?? 0) * factor) / factor || 0;
}

export const numberToFixed = (value: number | null | undefined, decimals: number = DECIMALS_TO_SHOW): string =>
  precisionRound(value, decimals).toFixed(decimals);

/** Keeps amounts of three decimals free of binary noise. */
export const subtract = (a: number, b: number): number => (a * 1000 - b * 1000) / 1000;

export const increasingSortComparator = (a: number, b: number): number => a - b;

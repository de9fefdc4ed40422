import { precisionRound } from '@/core/utils/numbers';

/** Grams are the finest that a shop's scale tells, and binary noise must not make nothing out of nothing. */
const KILOGRAM_DECIMALS = 6;

/** The weight of what is sold, in kilograms; the scale's caller refuses nothing and less. */
export const applyProductTare = (weight: number, tareWeight: number): number =>
  precisionRound(weight - tareWeight, KILOGRAM_DECIMALS);

export const tareWeightInGrams = (weight: number): number => precisionRound(weight * 1000, 0);

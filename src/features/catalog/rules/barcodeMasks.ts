import { POS_CONFIG_KEYWORDS } from '@/features/config/keywords';
import type { PosConfigV2 } from '@/features/config/types';

/** How a scale at the deli writes product and weight into one barcode. */
export interface BarcodeMask {
  prefix: string;
  productDigits: number;
  weightDigits: number;
  /** Of the weight; some scales write other units, such as pieces, without any. */
  decimals: number | { unit: string; ifUnit: number; otherwise: number };
}

const MASK_KEYWORDS = POS_CONFIG_KEYWORDS.filter((keyword) => /^enableBarcodeMask\d$/.test(keyword));

const MASK =
  /^(\d+)\s*\/\s*(\d+)\s*\/\s*(\d+)\s*\/\s*(?:(\d+)|\{\s*([^\s?{}/][^?{}/]*?)\s*\?\s*(\d+)\s*:\s*(\d+)\s*\})$/;

/** "23/5/5/3": prefix, digits of the product number, digits of the weight, its decimals; or "20/5/5/{kg ? 3 : 0}". */
export function parseBarcodeMask(text: string): BarcodeMask | null {
  const [, prefix = '', product, weight, decimals, unit, ifUnit, otherwise] = MASK.exec(text.trim()) ?? [];
  const [productDigits, weightDigits] = [Number(product), Number(weight)];
  if (!productDigits || !weightDigits) return null;
  return {
    prefix,
    productDigits,
    weightDigits,
    decimals: unit
      ? { unit: unit.toUpperCase(), ifUnit: Number(ifUnit), otherwise: Number(otherwise) }
      : Number(decimals),
  };
}

/** The mask settings as one text, by which a change of them is noticed; empty while masks are off. */
export const getBarcodeMaskConfigKey = (settings: PosConfigV2): string =>
  settings.enableBarcodeMask?.intValue === 1
    ? MASK_KEYWORDS.map((keyword) => settings[keyword]?.textValue?.trim() ?? '').join('\n')
    : '';

export function parseBarcodeMasks(configKey: string): BarcodeMask[] {
  return configKey.split('\n').flatMap((text, slot) => {
    if (!text) return [];
    const mask = parseBarcodeMask(text);
    if (!mask) console.warn(`Invalid barcode mask in enableBarcodeMask${slot}: "${text}"`);
    return mask ?? [];
  });
}

export const getBarcodeMasks = (settings: PosConfigV2): BarcodeMask[] =>
  parseBarcodeMasks(getBarcodeMaskConfigKey(settings));

/** How a scale at the deli writes product and weight into one barcode. */
export interface BarcodeMask {
  prefix: string;
  productDigits: number;
  weightDigits: number;
  /** Of the weight; some scales write other units, such as pieces, without any. */
  decimals: number | { unit: string; ifUnit: number; otherwise: number };
}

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

/** A mask stands on the line of its number. */
export function parseBarcodeMasks(configKey: string): BarcodeMask[] {
  return configKey.split('\n').flatMap((text, slot) => {
    if (!text) return [];
    const mask = parseBarcodeMask(text);
    if (!mask) console.warn(`Invalid barcode mask in enableBarcodeMask${slot}: "${text}"`);
    return mask ?? [];
  });
}

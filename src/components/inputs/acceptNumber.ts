export interface NumberRules {
  maxValue?: number;
  minValue?: number;
  allowDecimal?: boolean;
  allowNegative?: boolean;
  /** The most decimals kept; the rest is cut off, not rounded. */
  toFixedDecimal?: number;
}

/**
 * The text that a number field takes on when this was typed into it, or null when it stays as it was. Many begin a half
 * with the comma: refused, it would make 5 of it, or 15 of the 1 before it.
 */
export function acceptNumber(input: string, rules: NumberRules): string | null {
  const { allowDecimal = true, allowNegative = true, toFixedDecimal, maxValue, minValue } = rules;
  const typed = input.replace(/^-?(?=[.,])/, '$&0');
  if (typed === '' || (typed === '-' && allowNegative)) return typed;
  const form = allowDecimal ? /^-?\d+([.,]\d*)?$/ : /^-?\d+$/;
  if (!form.test(typed) || (typed.startsWith('-') && !allowNegative)) return null;
  const text = typed.replace(',', '.');
  const number = Number(text);
  // Something lay on a key: nothing can be counted with so many digits.
  if (!Number.isFinite(number)) return null;
  if (maxValue !== undefined && number > maxValue) return null;
  if (minValue !== undefined && number < minValue) return null;
  const [whole, decimals] = text.split('.');
  return decimals === undefined ? text : `${whole}.${decimals.slice(0, toFixedDecimal)}`;
}

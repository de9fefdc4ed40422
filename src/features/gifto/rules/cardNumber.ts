export const GIFTO_PAN_LENGTH = 16;
export const GIFTO_CVV_LENGTH = 3;
const GIFTO_PAN_PREFIX = '9233';
const GROUP = 4;

const wholeNumber = new RegExp(`^${GIFTO_PAN_PREFIX}\\d{${GIFTO_PAN_LENGTH - GROUP}}$`);
const anywhere = new RegExp(`${GIFTO_PAN_PREFIX}\\d{${GIFTO_PAN_LENGTH - GROUP}}`);

export const isValidGiftoPan = (text: string): boolean => wholeNumber.test(text);

/** In groups of four, as it stands on the card. */
export const formatGiftoPan = (digits: string): string => digits.replace(/(\d{4})(?=\d)/g, '$1 ');

/** A card number in what a reader or a camera gives, whatever stands around it. */
export const extractGiftoPan = (text: string): string | null => anywhere.exec(text)?.[0] ?? null;

/** The digits of what was typed or pasted, as many as the number has. */
export const digitsOf = (text: string, length: number): string => text.replace(/\D/g, '').slice(0, length);

/** The card on a receipt: its first and its last four digits. */
export function formatGiftoReceiptCard(card: string): string {
  const digits = card.replace(/\D/g, '');
  if (digits.length < GROUP) return '';
  const first = digits.length >= 2 * GROUP ? digits.slice(0, GROUP) : 'XXXX';
  return [first, 'XXXX', 'XXXX', digits.slice(-GROUP)].join(' ');
}

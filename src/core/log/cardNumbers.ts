/** Groups of digits as long as a payment card's number. */
const candidates = /(?<![\d.,])(?:[2-6]\d{3}|9233)(?:[ -]?\d){10,15}(?!\d)/g;

/** Issuers' ranges with their lengths: without them time stamps and barcodes would be taken for cards. */
const ranges = /^(?:4\d{15}|4\d{18}|5[0-8]\d{14}|2[2-7]\d{14}|6\d{15}|6\d{18}|3[47]\d{13}|3[689]\d{12}|35\d{14})$/;

/** Gift cards pay like the others, and have no check digit. */
const giftCards = /^9233\d{12}$/;

function hasCheckDigit(digits: string): boolean {
  let sum = 0;
  for (let at = 0; at < digits.length; at += 1) {
    const digit = Number(digits[digits.length - 1 - at]) * (at % 2 === 0 ? 1 : 2);
    sum += digit > 9 ? digit - 9 : digit;
  }
  return sum % 10 === 0;
}

const isCardNumber = (digits: string): boolean =>
  giftCards.test(digits) || (ranges.test(digits) && hasCheckDigit(digits));

/** The last four digits stay: support finds the payment by them, nobody pays with them. */
export const maskCardNumber = (number: string): string => {
  const digits = number.replace(/\D/g, '');
  return digits.length >= 10 ? `***${digits.slice(-4)}` : '***';
};

export const maskCardNumbers = (text: string): string =>
  text.replace(candidates, (found) => (isCardNumber(found.replace(/\D/g, '')) ? maskCardNumber(found) : found));

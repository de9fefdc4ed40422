import { timeToSecond } from '@/core/utils/timeStamps';
import type { TerminalDocument } from './document';

/** The holder of an identity card, as the client's form takes it. */
export interface IdCardClient {
  firstName: string;
  lastName: string;
  /** 0 unknown, 1 male, 2 female. */
  sex: 0 | 1 | 2;
  identificationCode: string;
  card: string;
  citizenship: string;
  /** Empty when the card doesn't tell it. */
  birthDate: string;
  balance: number;
  credit: number;
  phone: string;
  email: string;
}

const CENTURIES: Readonly<Record<string, string>> = { 1: '18', 2: '18', 3: '19', 4: '19', 7: '21', 8: '21' };

/** Year, month and day run together; two digits of a year need the first digit of the personal code. */
function runTogether(digits: string, codeDigit: string): string[] {
  const year = digits.length === 6 ? `${CENTURIES[codeDigit] ?? '20'}${digits.slice(0, 2)}` : digits.slice(0, 4);
  return [digits.slice(-2), digits.slice(-4, -2), year];
}

function partsOf(text: string, codeDigit: string): string[] {
  if (text.includes('.')) return text.split('.');
  const parts = text.split(/[ /]+/);
  if (parts.length > 2) return parts.slice(0, 3);
  const digits = parts[0] ?? '';
  return /^(\d{6}|\d{8})$/.test(digits) ? runTogether(digits, codeDigit) : [];
}

/** Cards write dates in many ways. Empty when it is none of them. */
export function parseDateFromUnknownFormat(text: string, codeDigit: string): string {
  const [day = 0, month = 0, year = 0] = partsOf(text.trim(), codeDigit).map(Number);
  const date = new Date(year, month - 1, day);
  const isDate = year > 0 && date.getMonth() === month - 1 && date.getDate() === day;
  return isDate ? timeToSecond(date.getTime()) : '';
}

const sexOf = (code: string): IdCardClient['sex'] => {
  const digit = Number.parseInt(code, 10);
  if (!code || Number.isNaN(digit)) return 0;
  return Number(code[0]) % 2 === 0 ? 2 : 1;
};

/** The day of birth is part of the personal code. Empty when it holds none. */
export const getBirthDateFromEstonianIdCode = (code: string): string =>
  parseDateFromUnknownFormat(code.slice(1, 7), code.slice(0, 1));

/** Payment software on the device tells who somebody is, and the code tells the rest. */
export const clientOfNativeCard = (
  card: Pick<IdCardClient, 'firstName' | 'lastName' | 'identificationCode' | 'card'>,
): IdCardClient => ({
  ...card,
  sex: sexOf(card.identificationCode),
  birthDate: getBirthDateFromEstonianIdCode(card.identificationCode),
  citizenship: '',
  balance: 0,
  credit: 0,
  phone: '',
  email: '',
});

export function clientOfIdCard(answer: TerminalDocument): IdCardClient {
  const code = answer.text('IDCode');
  return {
    firstName: `${answer.text('FirstName')} ${answer.text('MiddleName')}`.trim(),
    lastName: answer.text('Surname'),
    sex: sexOf(code),
    identificationCode: code,
    card: answer.text('CardNumber') || '-',
    citizenship: answer.text('Citizenship'),
    birthDate: parseDateFromUnknownFormat(answer.text('DateOfBirth'), code.slice(0, 1)),
    balance: 0,
    credit: 0,
    phone: '',
    email: '',
  };
}

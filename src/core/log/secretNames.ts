/**
 * What a secret's name ends with, in any letter case and however its words are joined. What may follow is short: a guest
 * who writes "secretsecret..." on a web order would keep the till busy for minutes.
 */
const NAMES = [
  'passwor[dt]\\w{0,30}',
  'passwd',
  'passphrase',
  'pwd',
  'pin[-_ ]?code',
  'cv[vc]2?',
  'otp(?:from\\w{0,30})?',
  'secret\\w{0,30}',
  'token',
  'credentials?',
  'authorization',
  'cookie',
  'activation[-_ ]?code',
  // The personal code on an identity card, and the search in which such codes are typed.
  'identification[-_ ]?code',
  'search[-_ ]?word',
  '(?:api|access|private|secret|encryption|terminal|merchant|shared|master|signing|session|security)[-_ ]?key',
  'card[-_ ]?(?:number|no|nr)',
  'track[-_ ]?[123](?:[-_ ]?data)?',
  // These two end common words as well, such as "span" and "spin".
  '(?<![a-z])(?:(?:card|user|client|waiter|manager|admin|new|old)[-_ ]?)?pin',
  '(?<![a-z])(?:card[-_ ]?)?pan',
].join('|');

const whole = new RegExp(`(?:${NAMES})$`, 'i');

export const isSecretName = (name: string): boolean => whole.test(name);

/** The name, what closes its quotes, the sign before the value (also as an address spells it), what opens the value. */
export const namedValue = new RegExp(
  `(${NAMES})(%22|(?:\\\\*["'])?)\\s*(?:=>|[:=]|%3a|%3d)\\s*(%22|(?:\\\\*["'])?)`,
  'gi',
);

export const namedElement = new RegExp(`(<[\\w:.-]*?(${NAMES})(?:\\s[^<>]*)?>)([^<]+)(?=<)`, 'gi');

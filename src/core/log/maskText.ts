import { maskCardNumber, maskCardNumbers } from './cardNumbers';
import { endOfGroup, endOfQuoted } from './quotedText';
import { namedElement, namedValue } from './secretNames';

export const MASK = '***';
const bearer = /\b(bearer\s+)[\w.~+/=-]{12,}/gi;
const webToken = /\beyJ[\w-]{6,1000}\.[\w-]+(?:\.[\w-]*)?/g;
const passwordInAddress = /(:\/\/[^\s/:@"'<>]*:)[^\s/"'<>]+@/g;
const cardName = /(?:card.*(?:number|no|nr)|pan)$/i;
/** Their values hold blanks. */
const headerName = /(?:authorization|cookie)$/i;

export const maskNamed = (name: string, value: string): string => (cardName.test(name) ? maskCardNumber(value) : MASK);

/** The end of a value that stands without quotes: a number in JSON, or what follows "=" in an address. */
function endOfBare(text: string, from: number, name: string, quote: string): number {
  if ('{['.includes(text[from] ?? ' ')) return endOfGroup(text, from, quote || '"');
  const end = quote ? /[\s,}\]\\"]/g : headerName.test(name) ? /[\r\n"<>]/g : /[\s"&<>]/g;
  end.lastIndex = from;
  const value = text.slice(from, end.exec(text)?.index);
  return from + value.replace(/[)}\],;.\\]+$/, '').length;
}

/** Whether something is there, or on, may be told. */
export const tellsNothing = (value: string): boolean => /^(?:|null|undefined|true|false|\*\*\*\d*)$/.test(value);

function maskNamedValues(text: string): string {
  let masked = '';
  let done = 0;
  namedValue.lastIndex = 0;
  for (let found = namedValue.exec(text); found; found = namedValue.exec(text)) {
    const [all, name = '', closing = '', opening = ''] = found;
    const from = found.index + all.length;
    const end = opening ? endOfQuoted(text, from, opening) : endOfBare(text, from, name, closing);
    const value = text.slice(from, end);
    namedValue.lastIndex = Math.max(end, from);
    if (tellsNothing(value)) continue;
    // A number in JSON becomes a text, so that the whole can still be read as JSON.
    const quote = opening ? '' : closing;
    masked += text.slice(done, from) + quote + maskNamed(name, value) + quote;
    done = end;
  }
  return done ? masked + text.slice(done) : text;
}

export function maskText(text: string): string {
  const named = maskNamedValues(text).replace(
    namedElement,
    (_, tag: string, name: string, value: string) => tag + (tellsNothing(value) ? value : maskNamed(name, value)),
  );
  return maskCardNumbers(named)
    .replace(bearer, `$1${MASK}`)
    .replace(webToken, MASK)
    .replace(passwordInAddress, `$1${MASK}@`);
}

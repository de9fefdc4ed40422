import { expect, test } from 'vitest';
import { buildDocument, readDocument } from './document';
import { parseDateFromUnknownFormat } from './idCard';
import { effectiveCode } from './lastTransaction';
import { chunksOf } from './print';

test.each([
  { text: '24.12.1980', digit: '3', date: '1980-12-24' },
  { text: '24 12 1980', digit: '3', date: '1980-12-24' },
  { text: '801224', digit: '4', date: '1980-12-24' },
  { text: '051224', digit: '5', date: '2005-12-24' },
  { text: '19801224', digit: '', date: '1980-12-24' },
  { text: '31.02.1980', digit: '3', date: '' },
  { text: 'unknown', digit: '3', date: '' },
])('an identity card says $text: the client was born on "$date"', ({ text, digit, date }) => {
  expect(parseDateFromUnknownFormat(text, digit).slice(0, 10)).toBe(date);
});

test('a long paper is cut at the ends of its lines, and nowhere inside a letter', () => {
  const lines = Array.from({ length: 50 }, (_, at) => `${at}`.padEnd(98, 'õ'));
  const chunks = chunksOf(lines.join('\n'));
  expect(chunks.join('\n')).toBe(lines.join('\n'));
  expect(Math.max(...chunks.map((chunk) => Buffer.byteLength(chunk)))).toBeLessThan(1992);
  expect(chunksOf('x'.repeat(3000))).toHaveLength(1);
});

test.each([
  { code: 0, host: 0, means: 0 },
  { code: 1, host: 116, means: 116 },
  { code: 400, host: 51, means: 51 },
  { code: 32782, host: 0, means: 935 },
  { code: 32782, host: 51, means: 32782 },
  { code: -1, host: 51, means: -1 },
])('code $code, and $host from the bank, mean $means', ({ code, host, means }) => {
  const answer = buildDocument('7.2.0', { LastTransactionResponse: { ReturnCode: code, HostAnswer: host } });
  expect(effectiveCode(readDocument(answer))).toBe(means);
});

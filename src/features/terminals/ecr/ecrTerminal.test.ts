import { afterEach, expect, test, vi } from 'vitest';
import { LoggerService } from '@/core/log/LoggerService';
import { setHostApi } from '@/core/platform/hostApi';
import { buildDocument, readDocument } from './document';
import { parseDateFromUnknownFormat } from './idCard';
import { effectiveCode } from './lastTransaction';
import { once } from './link';
import { chunksOf } from './print';

afterEach(() => {
  setHostApi(undefined);
  vi.restoreAllMocks();
});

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

test('the log tells what the terminal has answered, but not whose identity card it has read', async () => {
  vi.spyOn(console, 'warn').mockReturnValue();
  const addLog = vi.spyOn(LoggerService.prototype, 'addLog');
  const data = buildDocument('7.2.0', { Response: { ReturnCode: 0, IDCode: '38012240000' } });
  const sendRequest = async () => ({ success: true, data });
  setHostApi({ hardware: { terminal: { sendRequest } } } as never);
  const answers = () => addLog.mock.calls.filter(([line]) => line.includes('38012240000'));
  const answer = await once({ deviceId: 27 }, { request: { ReadCardRequest: {} } });
  expect(answer.text('IDCode')).toBe('38012240000');
  expect(answers()).toEqual([]);
  await once({ deviceId: 27 }, { request: { PingRequest: {} } });
  expect(answers()).toHaveLength(1);
});

import { EventEmitter } from 'node:events';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { TcpConnection } from './tcpClient';
import { TerminalLink } from './terminalLink';

/** The terminal's end of a connection that a test speaks for. */
class Line extends EventEmitter {
  readonly written: string[] = [];
  isDestroyed = false;
  write(bytes: Uint8Array): void {
    this.written.push(new TextDecoder().decode(bytes));
  }
  destroy(): void {
    this.isDestroyed = true;
  }
  say(text: string): void {
    this.emit('data', new TextEncoder().encode(text));
  }
}

const answer = (name: string, code = 0) =>
  `HTTP/1.0 200 OK\r\nx: y\r\n\r\n<PosXML><${name}Response><ReturnCode>${code}</ReturnCode></${name}Response></PosXML>`;

let lines: Line[];
let link: TerminalLink;
const line = () => lines.at(-1) as Line;
const ask = (name: string, timeout = 1000) => {
  const asking = link.sendRequest({ host: '10.0.0.9', port: 4445, data: `<${name}Request/>`, timeout });
  asking.catch(() => {});
  return asking;
};

beforeEach(() => {
  vi.useFakeTimers();
  lines = [];
  link = new TerminalLink(() => {
    lines.push(new Line());
    return line() as unknown as TcpConnection;
  });
});
afterEach(() => vi.useRealTimers());

const connected = async (name: string) => {
  const asking = ask(name);
  line().emit('connect');
  await vi.advanceTimersByTimeAsync(0);
  return asking;
};

test.each<[string, () => void, string]>([
  ['hangs', () => vi.advanceTimersByTime(10_000), 'Connection not established'],
  ['is refused', () => line().emit('error', new Error('ECONNREFUSED')), 'Connection not established'],
])('a connection that %s says that the terminal has heard nothing', async (_, happen, text) => {
  const asking = ask('Transaction', 92_000);
  happen();
  await expect(asking).rejects.toThrow(text);
  expect(line().isDestroyed).toBe(true);
});

test.each<[string, () => void, string]>([
  ['the terminal stays silent', () => vi.advanceTimersByTime(1000), 'terminalTimeout'],
  ['it hangs up', () => line().emit('close'), 'terminalConnectionClosed'],
  ['the line breaks', () => line().emit('error', new Error('read ECONNRESET')), 'ECONNRESET'],
  [
    'something else answers',
    () => line().say('HTTP/1.0 500 Oops\r\n\r\n'),
    'terminalInvalidResponse: HTTP/1.0 500 Oops',
  ],
])('once it has the request, %s is told apart from that', async (_, happen, text) => {
  const asking = connected('Transaction');
  await vi.advanceTimersByTimeAsync(0);
  happen();
  await expect(asking).rejects.toThrow(text);
  const next = ask('Ping');
  expect(lines).toHaveLength(2);
  line().emit('connect');
  await vi.advanceTimersByTimeAsync(0);
  line().say(answer('Ping'));
  expect(await next).toContain('PingResponse');
});

test('answers are told apart however they are cut, and only a cancel goes out beside a payment', async () => {
  const paying = connected('Transaction');
  await vi.advanceTimersByTimeAsync(0);
  await expect(ask('Ping')).rejects.toThrow('terminalBusy');
  expect(link.endConnection()).toBe(false);
  const refused = ask('CancelAllOperations');
  await vi.advanceTimersByTimeAsync(0);
  line().say(answer('CancelAllOperations', 32779));
  expect(await refused).toContain('32779');
  const late = ask('CancelAllOperations');
  await vi.advanceTimersByTimeAsync(0);
  const both = `${answer('Transaction')}\r\n${answer('CancelAllOperations')}\r\n`;
  line().say(both.slice(0, 90));
  expect(link.getStatus()).toMatchObject({ isBusy: true, isReturningData: true });
  line().say(both.slice(90));
  expect(await paying).toContain('TransactionResponse');
  expect(await late).toContain('CancelAllOperationsResponse');
  expect(link.isAvailable()).toBe(true);
});

test('an accepted cancel ends the payment', async () => {
  const paying = connected('Transaction');
  await vi.advanceTimersByTimeAsync(0);
  void ask('CancelAllOperations');
  await vi.advanceTimersByTimeAsync(0);
  line().say(answer('CancelAllOperations'));
  await expect(paying).rejects.toThrow(/^cancel$/);
});

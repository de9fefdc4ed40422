import { once } from 'node:events';
import type { AddressInfo, Server, Socket } from 'node:net';
import { createServer } from 'node:net';
import { afterEach, expect, it, vi } from 'vitest';
import { printToTcpPrinter } from './tcpPrinter';

const receipt = Uint8Array.from({ length: 100_000 }, (_, index) => index % 256);
const servers: Server[] = [];
const sockets: Socket[] = [];

afterEach(() => {
  for (const socket of sockets.splice(0)) socket.destroy();
  for (const server of servers.splice(0)) server.close();
  vi.useRealTimers();
});

/** A printer that treats each connection in its own way. */
async function printer(treat: (socket: Socket) => void): Promise<{ port: string; ip: string; tcpport: number }> {
  const server = createServer({ allowHalfOpen: true }, (socket) => {
    sockets.push(socket);
    socket.on('error', () => {});
    treat(socket);
  });
  servers.push(server);
  await once(server.listen(0, '127.0.0.1'), 'listening');
  return { port: 'TCP', ip: '127.0.0.1', tcpport: (server.address() as AddressInfo).port };
}

/** Reads in no hurry, as paper comes out. */
function print(socket: Socket, taken: Buffer[]): void {
  socket.on('data', (part) => {
    taken.push(Buffer.from(part));
    socket.pause();
    setTimeout(() => socket.resume(), 5);
  });
  socket.on('end', () => socket.end());
}

it.each([
  ['says nothing', () => {}],
  ['answers with its state all the time', (socket: Socket) => void socket.write(Buffer.alloc(200_000, 0x14))],
])('brings every byte to a printer that %s', async (_, greet) => {
  const taken: Buffer[] = [];
  const device = await printer((socket) => {
    greet(socket);
    print(socket, taken);
  });
  expect(await printToTcpPrinter({ receipt, device })).toBe(true);
  expect(Buffer.concat(taken).equals(receipt)).toBe(true);
});

it('fails when the printer hangs up before it has all', async () => {
  const device = await printer((socket) => socket.resetAndDestroy());
  const endless = new Uint8Array(20_000_000);
  await expect(printToTcpPrinter({ receipt: endless, device })).rejects.toThrow(/reset|closed|EPIPE/i);
});

it.each([
  ['ends', (socket: Socket) => void socket.end()],
  ['cuts', (socket: Socket) => void socket.resetAndDestroy()],
])('has printed nothing on a printer that %s the connection at once, busy with another paper', async (_, refuse) => {
  const device = await printer(refuse);
  await expect(printToTcpPrinter({ receipt: receipt.subarray(0, 2000), device })).rejects.toThrow('Not connected');
});

it('takes a printer that swallows the receipt and never lets go for one that prints', async () => {
  const device = await printer((socket) => socket.pause());
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  let isDone = false;
  const print = printToTcpPrinter({ receipt: receipt.subarray(0, 2000), device }).finally(() => (isDone = true));
  while (sockets.length === 0 || vi.getTimerCount() === 0) await new Promise(setImmediate);
  await vi.advanceTimersByTimeAsync(2900);
  expect(isDone).toBe(false);
  await vi.advanceTimersByTimeAsync(200);
  expect(await print).toBe(true);
});

it('gives up a printer that stops in the middle', { timeout: 8000 }, async () => {
  const device = await printer((socket) => socket.pause());
  const endless = new Uint8Array(50_000_000);
  await expect(printToTcpPrinter({ receipt: endless, device })).rejects.toThrow(/^timeout$/);
});

it.each([
  [{ port: 'BT', ip: '10.0.0.1', tcpport: 9100 }, 'Unsupported port type: BT'],
  [{ port: 'TCP', ip: '', tcpport: 9100 }, 'Device IP or TCP port is missing'],
  [{ port: 'TCP', ip: '127.0.0.1', tcpport: 1 }, 'ECONNREFUSED'],
])('tells what is wrong with %j', async (device, text) => {
  await expect(printToTcpPrinter({ receipt, device })).rejects.toThrow(text);
});

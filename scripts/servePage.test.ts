import { expect, it, vi } from 'vitest';
import { WebSocket } from 'ws';
import { startPrinter } from '../backoffice/printer';
import { servePage } from './servePage';

it("connects the till's own page to the devices, and no other page", async () => {
  const printer = await startPrinter();
  const { address, stop } = await servePage({ api: 'http://127.0.0.1:9/', devices: [printer.port] });
  const print = (text: string, origin: string, port = printer.port) =>
    new Promise((resolve) => {
      const line = new WebSocket(`${address.replace('http', 'ws')}devices/127.0.0.1:${port}`, { origin });
      line.on('error', () => resolve('refused'));
      line.on('close', () => resolve('closed'));
      line.on('message', () => {
        line.send(Buffer.from(text));
        line.send('end');
      });
    });
  const own = new URL(address).origin;
  expect(await print('from elsewhere', 'https://elsewhere.example')).toBe('refused');
  expect(await print('to somebody else', own, 9)).toBe('refused');
  expect(await print('a receipt', own)).toBe('closed');
  await vi.waitUntil(() => printer.printed.length > 0);
  expect(printer.printed.map(String)).toEqual(['a receipt']);
  await printer.stop();
  await stop();
});

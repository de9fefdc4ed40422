import { expect, it, vi } from 'vitest';
import { startPrinter } from '../backoffice/printer';
import { servePage } from './servePage';

it("prints what the till's own page sends, and nothing from other pages", async () => {
  const printer = await startPrinter();
  const { address, stop } = await servePage({ api: 'http://127.0.0.1:9/', printers: [printer.port] });
  const print = async (text: string, origin: string, port = printer.port) =>
    (await fetch(`${address}printers/${port}`, { method: 'POST', body: text, headers: { origin } })).status;
  const own = new URL(address).origin;
  expect(await print('from elsewhere', 'https://elsewhere.example')).toBe(403);
  expect(await print('to somebody else', own, 9)).toBe(403);
  expect(await print('a receipt', own)).toBe(204);
  await vi.waitUntil(() => printer.printed.length > 0);
  expect(printer.printed.map(String)).toEqual(['a receipt']);
  await printer.stop();
  expect(await print('to a printer that is off', own)).toBe(502);
  await stop();
});

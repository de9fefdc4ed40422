import type { ConnectionTransport } from 'puppeteer-core';
import type { BrowserProcess } from './browserProcess';

/** Messages on the browser's pipe end with a zero byte. */
export function pipeTransport({ toBrowser, fromBrowser }: BrowserProcess): ConnectionTransport {
  let unfinished: Buffer[] = [];
  const transport: ConnectionTransport = {
    send: (message) => void toBrowser.write(`${message}\0`),
    close: () => toBrowser.end(),
  };
  fromBrowser.on('data', (chunk: Buffer) => {
    let start = 0;
    for (let end = chunk.indexOf(0); end >= 0; end = chunk.indexOf(0, start)) {
      const message = Buffer.concat([...unfinished, chunk.subarray(start, end)]).toString('utf8');
      unfinished = [];
      start = end + 1;
      transport.onmessage?.(message);
    }
    if (start < chunk.length) unfinished.push(chunk.subarray(start));
  });
  fromBrowser.on('close', () => transport.onclose?.());
  // The browser has gone; its end is noticed where its process is watched.
  toBrowser.on('error', () => {});
  return transport;
}

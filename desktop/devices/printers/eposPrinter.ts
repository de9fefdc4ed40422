/*
 * Wraps a raster in a SOAP envelope, posts it to a network printer over HTTP and reads the outcome
 * from the XML that comes back. `post` uses one socket for a print: it waits for the connection,
 * sends the document over that socket and destroys it however things end. A failure before the
 * document is written rejects, while a later one gives null, which `printToEposPrinter` counts as
 * printed because another attempt could bring out the same paper twice.
 */
import { request } from 'node:http';
import { connect } from 'node:net';
import { text } from 'node:stream/consumers';
import { connected } from '../../../src/core/platform/printOverTcp';
import type { Raster } from './raster';

const TIMEOUT = 60_000;
/** The printer's service refuses when its own time is over: whoever stopped listening then would take it for printed. */
const LONGER = 5000;

const ENVELOPE = 'http://schemas.xmlsoap.org/soap/envelope/';
const COMMANDS = 'http://www.epson-pos.com/schemas/2011/03/epos-print';

function documentOf({ width, height, dots }: Raster, addCut: boolean): string {
  const image = `<image width="${width}" height="${height}">${Buffer.from(dots).toString('base64')}</image>`;
  const print = `<epos-print xmlns="${COMMANDS}">${image}${addCut ? '<cut type="feed"/>' : ''}</epos-print>`;
  return `<?xml version="1.0" encoding="utf-8"?><s:Envelope xmlns:s="${ENVELOPE}"><s:Body>${print}</s:Body></s:Envelope>`;
}

interface Address {
  ip: string;
  port?: number;
}

interface Answer {
  status: number;
  body: string;
}

/** Nothing when the printer has the whole paper and says nothing to it: then it may be out. */
async function post({ ip, port = 80 }: Address, document: string, timeout: number): Promise<Answer | null> {
  const socket = connect({ host: ip, port });
  try {
    await connected(socket);
    return await new Promise((resolve, reject) => {
      let isWritten = false;
      const fail = (error: Error): void => (isWritten ? resolve(null) : reject(error));
      const asked = request({
        // The request takes over the socket that is already connected, so a printer that can't be
        // reached rejects in `connected`, before there is anything to ask.
        createConnection: () => socket,
        host: ip,
        path: `/cgi-bin/epos/service.cgi?devid=local_printer&timeout=${timeout}`,
        method: 'POST',
        headers: {
          'Content-Type': 'text/xml; charset=utf-8',
          'If-Modified-Since': 'Thu, 01 Jan 1970 00:00:00 GMT',
          SOAPAction: '""',
          'Content-Length': Buffer.byteLength(document),
        },
      });
      asked.on('response', (answer) =>
        text(answer).then((body) => resolve({ status: answer.statusCode ?? 0, body }), fail),
      );
      // With the default of 60000 ms this waits for 65000 ms of silence. Destroying the request
      // with an error leads to `fail`, so silence after the document was written ends as null and
      // not as an error.
      asked.setTimeout(timeout + LONGER, () => asked.destroy(new Error('ePOS request timeout')));
      asked.on('error', fail);
      asked.end(document, () => {
        isWritten = true;
      });
    });
  } finally {
    socket.destroy();
  }
}

/**
 * Takes the first match anywhere in the body, in double quotes only. The name goes into the
 * pattern unescaped, so it must be a plain word.
 */
const attributeOf = (body: string, name: string): string | undefined =>
  new RegExp(`\\b${name}\\s*=\\s*"([^"]*)"`).exec(body)?.[1];

/** Prints a picture through the service that Epson's network printers have for it. */
export async function printToEposPrinter(
  address: Address,
  raster: Raster,
  addCut = true,
  timeout = TIMEOUT,
): Promise<true> {
  const answer = await post(address, documentOf(raster, addCut), timeout);
  if (!answer) return true;
  const { status, body } = answer;
  if (status !== 200) throw new Error(`ePOS HTTP error ${status}: ${body.slice(0, 200)}`);
  if (['1', 'true'].includes(attributeOf(body, 'success') ?? '')) return true;
  throw new Error(`ePOS printer error: ${attributeOf(body, 'code') || 'UNKNOWN_ERROR'}`);
}

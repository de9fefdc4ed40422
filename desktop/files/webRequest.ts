import type { IncomingMessage } from 'node:http';
import http from 'node:http';
import type { RequestOptions } from 'node:https';
import https from 'node:https';
import type { Readable, Writable } from 'node:stream';

interface Options extends RequestOptions {
  body?: string | Buffer;
  /** Milliseconds without a byte in either direction. */
  silence: number;
}

/** Answers as soon as the response begins. A connection that falls silent later breaks the response off. */
export function webRequest(url: URL, { body, silence, ...options }: Options): Promise<IncomingMessage> {
  const { request } = url.protocol === 'https:' ? https : http;
  return new Promise((resolve, reject) => {
    // As an option it counts from the first attempt to connect: a device that is off never gets further.
    const sent = request(url, { ...options, timeout: silence });
    let underWay: Writable | Readable = sent;
    sent.on('timeout', () => underWay.destroy(new Error('Request timed out')));
    sent.on('response', (response) => {
      underWay = response;
      resolve(response);
    });
    sent.on('error', reject);
    sent.end(body);
  });
}

/** Bytes. Whatever is read whole is short; a device that never stops talking would fill the till's memory. */
const LONGEST_BODY = 16 * 1024 * 1024;

export async function readBody(response: IncomingMessage): Promise<Buffer> {
  const parts: Buffer[] = [];
  let length = 0;
  for await (const part of response) {
    length += part.length;
    if (length > LONGEST_BODY) throw new Error('The answer is too long');
    parts.push(part);
  }
  return Buffer.concat(parts);
}

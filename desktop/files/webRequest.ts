import type { IncomingMessage } from 'node:http';
import http from 'node:http';
import type { RequestOptions } from 'node:https';
import https from 'node:https';

interface Options extends RequestOptions {
  body?: string | Buffer;
  /** Milliseconds without a byte in either direction. */
  silence: number;
}

/** Answers as soon as the response begins. A connection that falls silent later breaks the response off. */
export function webRequest(url: URL, { body, silence, ...options }: Options): Promise<IncomingMessage> {
  const { request } = url.protocol === 'https:' ? https : http;
  return new Promise((resolve, reject) => {
    const sent = request(url, options, resolve);
    sent.setTimeout(silence, () => sent.destroy(new Error('Request timed out')));
    sent.on('error', reject);
    sent.end(body);
  });
}

export async function readBody(response: IncomingMessage): Promise<Buffer> {
  const parts: Buffer[] = [];
  for await (const part of response) parts.push(part);
  return Buffer.concat(parts);
}

import { randomUUID } from 'node:crypto';
import { createWriteStream } from 'node:fs';
import { mkdir, rename, rm } from 'node:fs/promises';
import type { IncomingMessage } from 'node:http';
import path from 'node:path';
import { pipeline } from 'node:stream/promises';
import { describeError } from '../describeError';
import { isLocalNetwork } from './localNetwork';
import { webRequest } from './webRequest';

type Headers = Record<string, string>;

const MOST_REDIRECTS = 5;
const SILENCE = 120_000;

const isRedirect = (status: number): boolean => status >= 300 && status < 400;

/** The user's login is meant for the address that it was given to, and for no other. */
const withoutLogin = (headers: Headers): Headers =>
  Object.fromEntries(Object.entries(headers).filter(([name]) => !/^(authorization|cookie)$/i.test(name)));

interface Options {
  headers?: Headers;
  /** Where plain http is good enough. */
  trusts?: (url: URL) => boolean;
}

/** Gets the address, or the one that it leads to. */
export async function get(
  from: URL,
  { headers = {}, trusts = isLocalNetwork }: Options = {},
  redirects = 0,
): Promise<IncomingMessage> {
  if (from.protocol !== 'https:' && !trusts(from)) throw new Error('plain http');
  const response = await webRequest(from, { headers, silence: SILENCE });
  const { location } = response.headers;
  if (!isRedirect(response.statusCode ?? 0) || !location || redirects === MOST_REDIRECTS) return response;
  response.resume();
  const to = new URL(location, from);
  return get(to, { headers: to.origin === from.origin ? headers : withoutLogin(headers), trusts }, redirects + 1);
}

/** Under another name until it is whole, so that nobody takes half a file for the file. */
async function writeFile(response: IncomingMessage, file: string): Promise<void> {
  const unfinished = `${file}.${randomUUID()}.part`;
  const written = createWriteStream(unfinished, { flush: true });
  // Whichever breaks first takes the other with it.
  let fault = '';
  response.on('error', () => (fault ||= 'Download failed'));
  written.on('error', () => (fault ||= 'Failed to write downloaded file'));
  try {
    await pipeline(response, written);
    await rename(unfinished, file);
  } catch (error) {
    await rm(unfinished, { force: true }).catch(() => {});
    throw new Error(`${fault || 'Failed to write downloaded file'}: ${describeError(error)}`);
  }
}

export async function download(fromUrl: string, toFile: string, options: Options = {}): Promise<void> {
  try {
    await mkdir(path.dirname(toFile), { recursive: true });
  } catch (error) {
    throw new Error(`Download failed: ${describeError(error)}`);
  }
  const response = await get(new URL(fromUrl), options).catch((error) => {
    throw new Error(`Download request failed: ${describeError(error)}`);
  });
  if (response.statusCode !== 200) {
    response.resume();
    throw new Error(`Download failed with status ${response.statusCode}`);
  }
  await writeFile(response, toFile);
}

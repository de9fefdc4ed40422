import type { RelayRequest, RelayResult } from '../bridge/records';
import { isLocalNetwork } from './localNetwork';
import { readBody, webRequest } from './webRequest';

const SILENCE = 30_000;

/** For devices of the shop that the page can't reach: a payment terminal on the local network signs for itself. */
export async function relay({ method, url, headers, body }: RelayRequest): Promise<RelayResult> {
  const address = new URL(url);
  address.protocol = 'https:';
  const response = await webRequest(address, {
    method,
    headers: { ...headers, ...(body && { 'Content-Length': String(Buffer.byteLength(body)) }) },
    body: body || undefined,
    silence: SILENCE,
    rejectUnauthorized: !isLocalNetwork(address),
    // On a kept connection that has just died nobody could tell whether the terminal had heard of the payment.
    agent: false,
  });
  const text = (await readBody(response)).toString('utf8');
  return { success: true, status: response.statusCode ?? 0, data: text || (response.statusMessage ?? '') };
}

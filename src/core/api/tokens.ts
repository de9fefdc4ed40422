import { keyValueStore } from '@/core/platform/keyValueStore';
import { perStore } from '@/core/store/holder';
import { base64ToBytes, bufferToString } from '@/core/utils/encoding';
import type { TokenClaims, TokenPair } from './types';

const TOKEN_NAME = '@VornexPOS:token';
const REFRESH_TOKEN_NAME = '@VornexPOS:refresh_token';

const TEN_MINUTES = 600;

/** What the disk holds or is about to hold: with a broken disk the till stays logged in until it is closed. */
const held = perStore(() => new Map<string, string | null>());

async function read(name: string): Promise<string | null> {
  const tokens = held();
  if (!tokens.has(name)) {
    const stored = await keyValueStore.get(name);
    if (!tokens.has(name)) tokens.set(name, stored || null);
  }
  return tokens.get(name) ?? null;
}

export const getTokenFromSession = (): Promise<string | null> => read(TOKEN_NAME).catch(() => null);

/** Rejects when the disk doesn't tell: a login that can't be read just now hasn't ended. */
export async function getTokenPair(): Promise<TokenPair> {
  const [token, refreshToken] = await Promise.all([read(TOKEN_NAME), read(REFRESH_TOKEN_NAME)]);
  return token && refreshToken ? { token, refreshToken } : { token: '', refreshToken: '' };
}

export async function storeTokenPair({ token, refreshToken }: TokenPair): Promise<void> {
  held().set(TOKEN_NAME, token).set(REFRESH_TOKEN_NAME, refreshToken);
  // Together: a new token beside a used one would end the login at the next start.
  const pair = new Map([
    [TOKEN_NAME, token],
    [REFRESH_TOKEN_NAME, refreshToken],
  ]);
  await keyValueStore.setAll(pair).catch((error) => console.error('Tokens not stored:', error));
}

export async function removeTokenPair(): Promise<void> {
  held().set(TOKEN_NAME, null).set(REFRESH_TOKEN_NAME, null);
  await Promise.allSettled([keyValueStore.remove(TOKEN_NAME), keyValueStore.remove(REFRESH_TOKEN_NAME)]);
}

/** The claims as they stand: only the back office can tell whether they are genuine. */
export function getUserFromToken(token: string | null | undefined): TokenClaims | null {
  if (!token) return null;
  const payload = (token.split('.')[1] ?? '').replaceAll('-', '+').replaceAll('_', '/');
  return JSON.parse(bufferToString(base64ToBytes(payload))) as TokenClaims;
}

const secondsLeft = (claims: TokenClaims | null | undefined, now: number): number =>
  typeof claims?.exp === 'number' ? claims.exp - now / 1000 : 0;

/** Rejects an answer that lacks the tokens it should bring: stored, it would end the login. */
export function checkTokens(record: Partial<TokenPair> | null | undefined): void {
  if (!getUserFromToken(record?.token) || !getUserFromToken(record?.refreshToken)) {
    throw new Error('The answer brought no tokens');
  }
}

/** By this till's clock, which may be wrong: reason enough to ask for new ones, not to end the login. */
export const isTokenValid = (claims: TokenClaims | null | undefined, now: number = Date.now()): boolean =>
  secondsLeft(claims, now) > 0;

export const isTokenValidAtLeast10Minutes = (
  claims: TokenClaims | null | undefined,
  now: number = Date.now(),
): boolean => secondsLeft(claims, now) > TEN_MINUTES;

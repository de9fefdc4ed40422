import { keyValueStore } from '@/core/platform/keyValueStore';
import { base64ToBytes, bufferToString } from '@/core/utils/encoding';
import type { TokenClaims, TokenPair } from './types';

export const TOKEN_NAME = '@VornexPOS:token';
const REFRESH_TOKEN_NAME = '@VornexPOS:refresh_token';

const TEN_MINUTES = 600;

const read = (name: string): Promise<string | null> =>
  Promise.resolve(keyValueStore.get(name)).then(
    (text) => text || null,
    () => null,
  );

export const getTokenFromSession = (): Promise<string | null> => read(TOKEN_NAME);

export async function getTokenPair(): Promise<TokenPair> {
  const [token, refreshToken] = await Promise.all([read(TOKEN_NAME), read(REFRESH_TOKEN_NAME)]);
  return token && refreshToken ? { token, refreshToken } : { token: '', refreshToken: '' };
}

/** Both go out in the same breath: a log-out meanwhile removes both, never one of them. */
export async function storeTokenPair({ token, refreshToken }: TokenPair): Promise<void> {
  const writes = [keyValueStore.set(TOKEN_NAME, token), keyValueStore.set(REFRESH_TOKEN_NAME, refreshToken)];
  await Promise.all(writes).catch((error) => console.error('Tokens not stored', error));
}

export async function removeTokenPair(): Promise<void> {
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

/** Asking changes nothing; who must act on an expired login calls `endExpiredLogin`. */
export const isTokenValid = (claims: TokenClaims | null | undefined, now: number = Date.now()): boolean =>
  secondsLeft(claims, now) > 0;

export const isTokenValidAtLeast10Minutes = (
  claims: TokenClaims | null | undefined,
  now: number = Date.now(),
): boolean => secondsLeft(claims, now) > TEN_MINUTES;

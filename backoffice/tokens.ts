import { createHmac, timingSafeEqual } from 'node:crypto';

/** Who asks: the device, and the cashpoint that it is bound to. */
export interface Till {
  deviceId: string;
  /** Empty until the device is bound to one. */
  cashpointId: number | '';
  companyCode: string;
}

export interface Claims extends Till {
  /** Seconds since 1970. */
  exp: number;
  jti: string;
  use: 'access' | 'refresh';
}

const encode = (value: unknown) => Buffer.from(JSON.stringify(value)).toString('base64url');
const sign = (text: string, secret: string) => createHmac('sha256', secret).update(text).digest('base64url');

export function writeToken(claims: Claims, secret: string): string {
  const text = `${encode({ alg: 'HS256', typ: 'JWT' })}.${encode(claims)}`;
  return `${text}.${sign(text, secret)}`;
}

/** Nothing for a token that isn't ours, is of the other kind or has expired. */
export function readToken(token: string, use: Claims['use'], secret: string, now: number): Claims | undefined {
  const [header, payload, signature = ''] = token.split('.');
  const expected = Buffer.from(sign(`${header}.${payload}`, secret));
  const given = Buffer.from(signature);
  if (given.length !== expected.length || !timingSafeEqual(given, expected)) return undefined;
  const claims = JSON.parse(Buffer.from(payload ?? '', 'base64url').toString()) as Claims;
  return claims.use === use && claims.exp * 1000 > now ? claims : undefined;
}

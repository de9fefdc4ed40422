import { createHash } from 'node:crypto';
import type { Call, Routes } from '../call';
import { integer, Refusal, record, text } from '../call';
import type { Cashpoint } from '../cashpoints';
import { cashpointAnswer } from '../cashpoints';
import type { Tables } from '../tables';
import type { Claims, Till } from '../tokens';
import { readToken, writeToken } from '../tokens';

import { lastNumbers } from './shifts';

export interface Company {
  companyCode: string;
  /** The name and password with which the company's administrator binds a device. */
  clientId: string;
  clientSecret: string;
  /** Signs the tokens. */
  tokenSecret: string;
  accessTokenSeconds: number;
  refreshTokenSeconds: number;
  /** The address at which the company's tills shall ask from now on, when it isn't this one. */
  regionApi?: string;
  /** Nobody knows how strict the real one is: a repeated exchange is refused then, though its answer may have been lost. */
  takesTokensOnce?: boolean;
}

interface TokenPair {
  token: string;
  refreshToken: string;
}

declare module '../tables' {
  interface TableRows {
    company: Company;
    /** The one refresh token that each device may still use. */
    refreshTokens: { deviceId: string; jti: string; given: TokenPair; for?: string };
  }
}

const companyOf = (tables: Tables): Company => {
  const company = tables.get('company', 'own');
  if (!company) throw new Error('The back office has no company');
  return company;
};

/** Who holds this access token; nobody once the cashpoint was given to another device. */
export function tillOf(tables: Tables, token: string | undefined, now: number): Till | undefined {
  const claims = token && readToken(token, 'access', companyOf(tables).tokenSecret, now);
  if (!claims) return undefined;
  const { deviceId, cashpointId, companyCode } = claims;
  if (cashpointId && tables.get('cashpoints', cashpointId)?.posDeviceId !== deviceId) return undefined;
  return { deviceId, cashpointId, companyCode };
}

/** `used` names the refresh token that was given for them. */
function newTokens({ tables, now, newId }: Call, deviceId: string, cashpointId: number | '', used?: string): TokenPair {
  const { companyCode, tokenSecret, accessTokenSeconds, refreshTokenSeconds } = companyOf(tables);
  const seconds = Math.floor(now() / 1000);
  const jti = newId();
  const claims = { deviceId, cashpointId, companyCode, jti };
  const write = (use: Claims['use'], life: number) => writeToken({ ...claims, use, exp: seconds + life }, tokenSecret);
  const given = { token: write('access', accessTokenSeconds), refreshToken: write('refresh', refreshTokenSeconds) };
  tables.put('refreshTokens', deviceId, { deviceId, jti, given, for: used });
  return given;
}

/**
 * A refresh token works once: whoever comes with a used one may be a thief, and has to log in again. Until its successor
 * is used, though, the answer may just have been lost, and comes again.
 */
function renewTokens(call: Call) {
  const { refreshToken } = record(call.body);
  const { tables, now } = call;
  const claims = readToken(text(refreshToken, 'refreshToken'), 'refresh', companyOf(tables).tokenSecret, now());
  if (!claims) throw new Refusal(401, 'Token_Invalid', 'The refresh token is not valid');
  const { deviceId, cashpointId, jti } = claims;
  const isLinked = !cashpointId || tables.get('cashpoints', cashpointId)?.posDeviceId === deviceId;
  if (!isLinked) throw new Refusal(403, 'Device_NotLinked', 'This device is no longer linked to its cashpoint');
  const latest = tables.get('refreshTokens', deviceId);
  if (latest?.jti === jti) return { ...newTokens(call, deviceId, cashpointId, jti), assemblyVersion: VERSION };
  if (latest?.for === jti && !companyOf(tables).takesTokensOnce) return { ...latest.given, assemblyVersion: VERSION };
  throw new Refusal(403, 'Token_AlreadyUsed', 'This refresh token was used before');
}

const VERSION = '4.31.0';

function bind(call: Call, cashpoint: Cashpoint, deviceId: string) {
  const { tables } = call;
  for (const other of tables.all('cashpoints')) {
    if (other.posDeviceId === deviceId) tables.edit('cashpoints', other.cashpointId, { posDeviceId: null });
  }
  const bound = { ...cashpoint, posDeviceId: deviceId };
  tables.put('cashpoints', cashpoint.cashpointId, bound);
  return { ...boundAnswer(tables, bound), ...lastNumbers(tables, cashpoint.cashpointId) };
}

const boundAnswer = (tables: Tables, assigned: Cashpoint | undefined) => ({
  assignedCashpoint: assigned ? cashpointAnswer(tables, assigned) : null,
  cashpoints: tables.all('cashpoints').map((cashpoint) => cashpointAnswer(tables, cashpoint)),
});

function activate(call: Call) {
  const { activationCode, deviceId } = record(call.body);
  const digits = text(activationCode, 'activationCode').replace(/\D/g, '');
  const cashpoint = call.tables.all('cashpoints').find((each) => each.activationCode === digits);
  if (!cashpoint) throw new Refusal(400, 'ActivationCode_Invalid', 'There is no such activation code');
  const device = text(deviceId, 'deviceId');
  if (cashpoint.posDeviceId && cashpoint.posDeviceId !== device) {
    throw new Refusal(400, 'ActivationCode_AlreadyUsed', 'Another device was activated with this code');
  }
  const answer = bind(call, cashpoint, device);
  const { invoiceNo, shiftNo, ...rest } = answer;
  const tokens = newTokens(call, device, cashpoint.cashpointId);
  return { ...rest, ...tokens, invoiceCounter: invoiceNo, shiftCounter: shiftNo };
}

function register(call: Call) {
  const { clientId, clientSecret, deviceId } = record(call.body);
  const company = companyOf(call.tables);
  if (clientId !== company.clientId || clientSecret !== company.clientSecret) {
    throw new Refusal(401, 'Login_Failed', 'The user name or the password is wrong');
  }
  const device = text(deviceId, 'deviceId');
  const assigned = call.tables.all('cashpoints').find(({ posDeviceId }) => posDeviceId === device);
  const tokenPair = newTokens(call, device, assigned?.cashpointId ?? '');
  return { ...boundAnswer(call.tables, assigned), tokenPair };
}

function registerDevice(call: Call) {
  const { cashpointId, deviceId, deviceInfo } = record(call.body);
  const device = text(deviceId, 'deviceId');
  if (device !== call.till.deviceId) throw new Refusal(403, 'Device_Unknown', 'Another device logged in');
  const cashpoint = call.tables.get('cashpoints', integer(cashpointId, 'cashpointId'));
  if (!cashpoint) throw new Refusal(404, 'Cashpoint_NotFound', 'There is no such cashpoint');
  const info = text(deviceInfo, 'deviceInfo');
  const { invoiceNo, shiftNo, ...rest } = bind(call, { ...cashpoint, deviceInfo: info }, device);
  const tokenPair = newTokens(call, device, cashpoint.cashpointId);
  return { ...rest, tokenPair, invoiceCounter: invoiceNo, shiftCounter: shiftNo };
}

export const passwordHash = (password: string, salt: string): string =>
  createHash('sha256').update(`${password}${salt}`).digest('hex');

function logIn({ tables, body }: Call) {
  const { vxUserId, password } = record(body);
  const user = tables.get('users', integer(vxUserId, 'vxUserId'));
  if (!user?.isActive || passwordHash(text(password, 'password'), user.salt) !== user.hash) {
    throw new Refusal(403, 'Login_Failed', 'The password is wrong');
  }
  return { vxUserId: user.vxUserId };
}

export const accessRoutes: Routes = {
  'GET Alive': { access: 'open', run: () => true },
  'GET Api': { access: 'open', run: ({ tables }) => companyOf(tables).regionApi ?? '' },
  'GET Version': { access: 'company', run: () => VERSION },
  'POST activate': { access: 'open', run: activate },
  'POST register': { access: 'open', run: register },
  'POST registerDevice': { access: 'company', run: registerDevice },
  'POST token': { access: 'open', run: renewTokens },
  'POST login': logIn,
  'PUT Cashpoint/Untie': ({ tables, cashpointId }) => {
    tables.edit('cashpoints', cashpointId, { posDeviceId: null });
  },
  'PUT Cashpoint/DeviceInfo': ({ tables, cashpointId, body }) => {
    tables.edit('cashpoints', cashpointId, { deviceInfo: text(record(body).deviceInfo, 'deviceInfo') });
  },
};

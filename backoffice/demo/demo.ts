/*
 * Fills a set of tables with one demo company and the seeds of each area. The company's row is put
 * together first, from fixed credentials, a fresh random token secret and whatever the caller
 * overrides, and then goes to `fill` in one object with all the seeds.
 */
import { randomBytes } from 'node:crypto';
import type { Company } from '../routes/access';
import type { Tables } from '../tables';
import { catalogSeed } from './catalog';
import { clientSeed } from './clients';
import { configurationSeed } from './configuration';
import { deviceSeed } from './devices';
import { keyboardSeed } from './keyboards';
import { placeSeed } from './places';
import { priceSeed } from './prices';
import { receiptSeed } from './receipts';
import { fill } from './seed';
import { staffSeed } from './staff';
import { storeSeed } from './stores';

export const administrator = { clientId: 'admin', clientSecret: 'harbour' };

const HOUR = 3600;

/** A restaurant with a terrace and the shop next door. */
export function fillDemo(tables: Tables, company: Partial<Company> = {}): void {
  // Later spreads win, so `company` can replace any default, the credentials included.
  const own: Company = {
    ...administrator,
    companyCode: 'TERN',
    tokenSecret: randomBytes(32).toString('hex'),
    accessTokenSeconds: HOUR,
    refreshTokenSeconds: 60 * 24 * HOUR,
    ...company,
  };
  // Two seeds that name the same table don't add up here: the later spread replaces the earlier
  // one's rows.
  fill(tables, {
    company: [['own', own]],
    ...configurationSeed,
    ...staffSeed,
    ...placeSeed,
    ...catalogSeed,
    ...priceSeed,
    ...keyboardSeed,
    ...deviceSeed,
    ...clientSeed,
    ...receiptSeed,
    ...storeSeed,
  });
}

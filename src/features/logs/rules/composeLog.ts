/*
 * Builds records of the audit trail: defaults first, then the caller's fields, then the
 * description, which goes through `describe` in every case.
 */
import { appVersion } from '@/core/constants/environment';
import { maskSecrets } from '@/core/log/maskSecrets';
import { actionTime } from '@/core/utils/timeStamps';
import type { Invoice, InvoiceRow } from '@/features/invoice/types';
import type { PosLogRecord } from '../types';

const LONGEST_DESCRIPTION = 1024;

export type LogFields = Partial<PosLogRecord>;

function describe(description: unknown, version: string): string {
  if (typeof description !== 'string' || !description) return `VX5 CashPoint LOG ${version}`;
  // Masked before it is cut: a secret that straddles the 1024th character would otherwise lose its
  // tail and might not be recognised.
  return maskSecrets(description).slice(0, LONGEST_DESCRIPTION);
}

/** A record of the audit trail; `addLog` sends it on its way. */
export function composeLog(actionCode: number, fields: LogFields = {}): PosLogRecord {
  const version2 = appVersion || '0';
  // The order decides: `fields` may replace the time or the version, while `description` comes
  // last so that the spread can't bring back the raw text.
  return {
    actionTime: actionTime(),
    actionCode,
    version: 0,
    version2,
    ...fields,
    description: describe(fields.description, version2),
  };
}

/** A record about a whole bill: how many rows, what sum. */
export const composeInvoiceLog = (
  actionCode: number,
  invoice: Partial<Invoice>,
  rows: readonly InvoiceRow[],
  user?: { vxUserId?: number } | null,
  extra: LogFields = {},
): PosLogRecord =>
  composeLog(actionCode, {
    quantity: rows.length,
    actionSum: invoice.invoiceSum,
    invoice: invoice.invoiceNo ?? null,
    vxUserId: user?.vxUserId ?? 0,
    ...extra,
  });

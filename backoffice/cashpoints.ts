import type { Tables } from './tables';

export interface Cashpoint {
  cashpointId: number;
  cashpointName: string;
  description: string;
  posType: number;
  /** The device that works as this cashpoint; null while it is free. */
  posDeviceId: string | null;
  salepointId: number;
  sharedSpaceId: number | null;
  idCardReader: boolean;
  /** Twelve digits: whoever types them binds a device to this cashpoint. */
  activationCode: string;
  deviceInfo?: string;
  /** Paused by its cashier, perhaps with a time at which to be back. */
  posPaused?: boolean;
  pausedUntil?: string | null;
  /** What its receipts say of the place, and its local tax in percent. */
  receipt: Record<string, unknown> & { localTax?: number | null };
}

export interface Salepoint {
  salePointId: number;
  salePointName: string;
  /** By attribute code. */
  attributes?: Record<string, { intValue?: number; booleanValue?: boolean; textValue?: string }>;
}

declare module './tables' {
  interface TableRows {
    cashpoints: Cashpoint;
    salepoints: Salepoint;
  }
}

export function salepointOf(tables: Tables, cashpointId: number): number {
  return tables.get('cashpoints', cashpointId)?.salepointId ?? 0;
}

export const cashpointsOf = (tables: Tables, salepointId: number): number[] =>
  tables.all('cashpoints').flatMap((each) => (each.salepointId === salepointId ? each.cashpointId : []));

/** The other cashpoints of the same sale point. */
export const cashpointsBeside = (tables: Tables, cashpointId: number): number[] =>
  cashpointsOf(tables, salepointOf(tables, cashpointId)).filter((id) => id !== cashpointId);

export function cashpointAnswer(tables: Tables, cashpoint: Cashpoint) {
  const { activationCode: _, deviceInfo: __, receipt: ___, ...open } = cashpoint;
  return { ...open, salepointName: tables.get('salepoints', cashpoint.salepointId)?.salePointName ?? '' };
}

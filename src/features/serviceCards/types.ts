import type { ClientCard } from '@/features/clients/types';

/** When a service card may be used. */
export interface LimitGroup {
  /** Bit 0 is Monday; 0 or missing: every day. */
  validDay?: number | null;
  /** Only the time of day counts; midnight is no limit. */
  startTime?: string | null;
  endTime?: string | null;
  limitGroupName?: string | null;
}

/** Visits that a client has paid for in advance. */
export interface ServiceCard {
  cardId: number;
  productId: number;
  productName: string;
  /** What it gives access to. */
  targetProductId: number;
  targetProductName?: string;
  timeCardStart?: string | null;
  /** The day after the last one. */
  timeCardEnd?: string | null;
  /** Visits left; missing: as many as one likes. */
  repeats?: number | null;
  resourceLimits?: readonly LimitGroup[] | null;
}

export type Validity = 'spNotApplicable' | 'validInPast' | 'limitGroupNotValid' | 'validInFuture' | 'validNow';

/** With `timeCardEnd` on its last day. */
export interface DatedServiceCard extends ServiceCard {
  validity: Validity;
}

export interface Period {
  start: Date;
  end: Date;
}

export interface Visit {
  client: ClientCard;
  card: DatedServiceCard;
  times: number;
}

export interface VisitsState {
  /** The back office was asked to register it, and nobody knows yet whether it did. */
  unanswered: Visit | null;
}

declare module '@/core/store/actions' {
  interface Actions {
    'Visits/ASKED': { visit: Visit };
    'Visits/ANSWERED': object;
  }
}

declare module '@/core/store/state' {
  interface RootState {
    visits: VisitsState;
  }
}

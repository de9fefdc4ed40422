/** What can go wrong between a till and its back office. */
export type Disturbance =
  | { kind: 'slow'; milliseconds: number }
  /** The request is dealt with at once, but its answer takes a while: by then it may be out of date. */
  | { kind: 'late'; milliseconds: number }
  | { kind: 'refuse'; status: number }
  /** The connection breaks before the request has done anything. */
  | { kind: 'cutBefore' }
  /** What the request asked for is stored, and nobody hears of it. */
  | { kind: 'cutAfter' }
  /** Somebody on the way answers in the back office's place: a hotel's log-in page, a proxy. */
  | { kind: 'stranger'; status: number; body?: string }
  /** No answer ever comes. */
  | { kind: 'silent' };

interface Rule {
  requests: string | RegExp;
  disturbance: Disturbance;
  timesLeft: number;
}

export interface Disturbances {
  /**
   * Disturbs requests by method and path ("POST Invoices/AddInvoice", "GET Alive", or just "POST"); gives the function
   * that ends it.
   */
  add: (requests: string | RegExp, disturbance: Disturbance, times?: number) => () => void;
  clear: () => void;
  /** The one for this request, if any; it counts as used. */
  take: (request: string) => Disturbance | undefined;
}

export function createDisturbances(): Disturbances {
  const rules = new Set<Rule>();
  return {
    add(requests, disturbance, times = Number.POSITIVE_INFINITY) {
      const rule = { requests, disturbance, timesLeft: times };
      rules.add(rule);
      return () => rules.delete(rule);
    },
    clear: () => rules.clear(),
    take(request) {
      for (const rule of rules) {
        const { requests } = rule;
        if (typeof requests === 'string' ? !request.startsWith(requests) : !requests.test(request)) continue;
        rule.timesLeft -= 1;
        if (rule.timesLeft <= 0) rules.delete(rule);
        return rule.disturbance;
      }
      return undefined;
    },
  };
}

import type { AxiosAdapter, AxiosResponse, InternalAxiosRequestConfig } from 'axios';
import { AxiosError, CanceledError } from 'axios';
import { getApiBaseUrl } from '@/core/api/baseUrl';
import type { BackOffice } from '../../backoffice/backOffice';
import type { Row } from '../../backoffice/bills';
import type { ApiAnswer } from '../../backoffice/call';
import type { Dice } from './dice';
import { SIGNING } from './taxOffice';
import type { SimulatedTime } from './time';

/** How bad the evening's network is: the shares of requests that end like this. */
export interface Weather {
  /** The connection breaks before the request has done anything. */
  lost: number;
  /** It was done, but nobody hears of it. */
  answerLost: number;
  /** The back office fails, or something in between answers in its place. */
  refused: number;
  silent: number;
  slow: number;
}

export const GOOD: Weather = { lost: 0, answerLost: 0, refused: 0, silent: 0, slow: 0 };

interface Write {
  till: Line;
  at: number;
}

/**
 * Rows that two tills wrote at the same time: the second write was under way before its till could hear of the first, and
 * overwrote it. Whole rows travel, so nobody can prevent that. Where its till hears nothing of the hub it goes for the
 * heads of bills, too.
 */
export class Crossings {
  private readonly last = new Map<number, Write>();
  private readonly lastHeads = new Map<number, Write>();
  /** As they were sent: on another bill they have other ids. */
  readonly rows: Row[] = [];
  readonly heads = new Set<number>();
  /** What was put on a bill, while no answer has told its till of that. */
  readonly unanswered = new Map<number, Row>();

  constructor(private readonly hasHub: boolean) {}

  private isCrossing(till: Line, sent: number, last: Write | undefined): boolean {
    const unheard = this.hasHub ? LONGEST_HEARSAY : LONGEST_SENDING;
    return !!last && last.till !== till && sent < last.at + unheard;
  }

  note(till: Line, sent: number, now: number, rows: readonly Row[]): void {
    for (const row of rows) {
      if (this.isCrossing(till, sent, this.last.get(row.rowId))) this.rows.push(row);
      this.last.set(row.rowId, { till, at: now });
    }
  }

  noteAdded({ url = '', data }: InternalAxiosRequestConfig, isAnswered: boolean): void {
    if (!/AddInvoice(Rows)?$/.test(url)) return;
    for (const row of JSON.parse(String(data)).invoiceRows) {
      if (isAnswered) this.unanswered.delete(row.rowId);
      else this.unanswered.set(row.rowId, row);
    }
  }

  noteHead(till: Line, sent: number, now: number, { invoiceNo }: { invoiceNo: number }): void {
    if (till.isDeaf && this.isCrossing(till, sent, this.lastHeads.get(invoiceNo))) this.heads.add(invoiceNo);
    this.lastHeads.set(invoiceNo, { till, at: now });
  }
}

const PAGE = '<h1>Please log in to our network</h1>';
const REFUSALS = [
  { status: 500, data: '{}' },
  { status: 503, data: '{}' },
  ...[200, 400, 403, 409].map((status) => ({ status, data: PAGE })),
];

/** From a till's look at a bill until what it has to say of it is there. */
const LONGEST_SENDING = 60_000;

/** So late the hub may tell a till what another one did. */
export const LONGEST_HEARSAY = 6000;

/** What a request to the back office goes through, for one till. */
export class Line {
  isUp = true;
  /** The hub tells the till nothing. */
  isDeaf = true;
  weather = GOOD;
  /** So long an answer takes at least. */
  leastDelay = 0;
  /** What the back office was asked, and when. */
  readonly requests: { at: number; name: string }[] = [];
  private lastArrival = 0;

  constructor(
    private readonly office: BackOffice,
    private readonly time: SimulatedTime,
    private readonly dice: Dice,
    private readonly crossings: Crossings,
    /** The back office has taken in what the till did to a bill, and when it closed it. */
    private readonly hasWritten: (invoiceNo: number, closed?: string) => void,
    private readonly tell: (text: string) => void,
  ) {}

  private delay(): number {
    const { dice } = this;
    return dice.happens(this.weather.slow) ? dice.between(1000, 20_000) : dice.between(20, 150);
  }

  /** One till's requests arrive in the order in which they were sent. */
  private arrival(): number {
    this.lastArrival = Math.max(this.lastArrival + 1, this.time.now() + this.delay());
    return this.lastArrival - this.time.now();
  }

  readonly adapter: AxiosAdapter = (config) =>
    new Promise((resolve, reject) => {
      const fail = (code: string) => reject(new AxiosError(code, code, config, {}));
      const { signal } = config;
      signal?.addEventListener?.('abort', () => reject(new CanceledError('aborted', config)));
      if (config.timeout) this.time.setTimeout(() => fail('ECONNABORTED'), config.timeout);
      const { dice, weather } = this;
      if (!this.isUp || dice.happens(weather.lost)) {
        this.time.setTimeout(() => fail('ERR_NETWORK'), dice.between(5, 3000));
        return;
      }
      const answer = this.time.here((response?: AxiosResponse) => {
        if (!response || !this.isUp) fail('ECONNRESET');
        else if (response.status < 300) {
          this.crossings.noteAdded(config, true);
          resolve(response);
        } else reject(new AxiosError(`status ${response.status}`, 'ERR_BAD_REQUEST', config, null, response));
      });
      if (config.timeout) this.time.setTimeout(() => fail('ECONNABORTED'), config.timeout);
      const sent = this.time.now();
      const deliver = (response: AxiosResponse) => {
        if (dice.happens(weather.silent)) return;
        const isLost = dice.happens(weather.answerLost);
        this.time.later(() => answer(isLost ? undefined : response), this.leastDelay + this.delay());
      };
      const arrive = () => {
        const { later, ...response } = this.ask(config);
        this.crossings.noteAdded(config, false);
        if (config.url?.endsWith('UpdateInvoiceRow')) {
          this.crossings.note(this, sent, this.time.now(), JSON.parse(String(config.data)));
        }
        if (config.url?.endsWith('UpdateInvoiceHeader')) {
          this.crossings.noteHead(this, sent, this.time.now(), JSON.parse(String(config.data)));
        }
        if (!later) deliver(response);
        // Somebody behind the back office has to answer first.
        else void later.then(({ status, body }) => deliver({ ...response, status, data: JSON.stringify(body) ?? '' }));
      };
      this.time.later(arrive, this.arrival());
    });

  private ask(config: InternalAxiosRequestConfig): AxiosResponse & Pick<ApiAnswer, 'later'> {
    const isRefused = this.dice.happens(this.weather.refused);
    const { status, data, later }: Pick<ApiAnswer, 'status' | 'later'> & { data: string } =
      (isRefused && this.dice.pick(REFUSALS)) || this.handle(config);
    const path = config.url?.replace(getApiBaseUrl(), '');
    this.requests.push({ at: this.time.now(), name: `${config.method} ${path}` });
    this.tell(`${config.method} ${config.url} ${status} ${config.data ?? ''}`);
    return { status, data, statusText: '', headers: {}, config, later };
  }

  private handle({ method = 'get', url = '', data, headers }: InternalAxiosRequestConfig) {
    const { status, body, later } = this.office.handle({
      method,
      url: url.replace(getApiBaseUrl(), ''),
      headers: { authorization: String(headers.get('Authorization')) },
      body: typeof data === 'string' ? JSON.parse(data) : undefined,
    });
    // The head of a closed bill brings its money all the same.
    const isTaken = status < 300 || (status === 409 && url.endsWith('UpdateInvoiceHeader'));
    const written = method !== 'get' && isTaken ? [JSON.parse(data ?? '{}')].flat() : [];
    for (const { invoiceNo, invoiceNos = [invoiceNo], closed } of written) {
      // The tax office is only told when it is going to end.
      const end = url.endsWith(SIGNING) ? undefined : closed;
      for (const each of invoiceNos) if (each) this.hasWritten(each, end);
    }
    return { status, data: JSON.stringify(body) ?? '', later };
  }
}

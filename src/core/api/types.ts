import type { AxiosRequestConfig, AxiosResponse, ResponseType } from 'axios';

export interface ApiCall {
  /** Relative to the back office's address, without a leading slash. */
  url: string;
  method?: string;
  /** The body; POST, PUT and DELETE carry one. */
  data?: unknown;
  /** Query text that begins with "?", for the other methods. */
  getParams?: string;
  /** Such as "v2". */
  version?: string;
  /** An address to use instead of the one this till works with. */
  api?: string;
  options?: Pick<AxiosRequestConfig, 'timeout' | 'signal' | 'headers' | 'onUploadProgress'>;
  responseType?: ResponseType;
  disableLogging?: boolean;
  /** Only whether it succeeded is read: then the answer may come without a body. */
  isStatusEnough?: boolean;
  /** It only asks, though it has a body: then 204 may be the answer, as to a GET. `data` is null. */
  isQuestion?: boolean;
}

export interface ApiMessage {
  errorCode?: string;
  languageCode?: string;
  text?: string;
}

/** What the back office wraps around each payload. */
export interface ApiBody<T> {
  data: T;
  resultMsg?: string;
  error?: { messages?: ApiMessage[] };
  Message?: string;
}

/** With `isStatusEnough` the body may be missing: ask `hasBody` before you conclude something from the answer itself. */
export type ApiAnswer<T> = AxiosResponse<ApiBody<T>>;

export interface TokenPair {
  token: string;
  refreshToken: string;
}

export interface TokenRecord extends TokenPair {
  /** The back office's version. */
  assemblyVersion?: string | null;
}

export interface TokenClaims {
  /** Whole seconds since 1970. */
  exp?: number;
  /** Empty while the device isn't bound to a cashpoint; missing counts as bound. */
  cashpointId?: number | string | null;
  companyCode?: string;
  [claim: string]: unknown;
}

declare module '@/core/services' {
  interface Services {
    /** Stores the tokens and brings the log-in up to date. */
    manageTokens: (record: TokenRecord) => Promise<void>;
    /** Ends a log-in that nobody asked to end: what was sold stays. */
    loseLogin: () => Promise<void>;
  }
}

import { version } from '../../../package.json';

export interface EnvConfig {
  /** "production" in a shipped till, else "development". */
  ENV: string;
  /** The back office that a till asks first; it may name another one for its region. Ends with a slash. */
  API: string;
  /** The business register's public service, in which companies are looked up; without one nobody is offered that. */
  BUSINESS_REGISTER: string;
  /** Lets the till switch an Ashburn terminal to its orders: the shell of such a terminal hands it in. */
  ASHBURN_MODE_KEY: string;
  /** "true" or "false". */
  PERF_INSTRUMENTATION: string;
}

declare global {
  /** Set by whoever serves the page, before its first script: so one build serves every deployment. */
  var tillEnvironment: Partial<EnvConfig> | undefined;
}

const built: Partial<ImportMetaEnv> = import.meta.env ?? {};

export const envConfig: EnvConfig = {
  ENV: built.VITE_ENV || (built.PROD ? 'production' : 'development'),
  API: built.VITE_API || 'https://backoffice.example/posapiv4/',
  BUSINESS_REGISTER: built.VITE_BUSINESS_REGISTER || '',
  ASHBURN_MODE_KEY: '',
  PERF_INSTRUMENTATION: built.VITE_PERF_INSTRUMENTATION || 'false',
  ...globalThis.tillEnvironment,
};

export const isProduction = (): boolean => envConfig.ENV === 'production';

export const appVersion: string = version;

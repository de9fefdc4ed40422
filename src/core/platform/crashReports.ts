/*
 * Loads the crash library only when an address is given and passes errors, messages and tags on to
 * it. The promise of the loaded library is the one shared state: it is set at the start and
 * resolves after init, so calls made while loading wait their turn. Calls made before the start
 * are dropped.
 */
import { maskReport } from '../log/maskReport';

/**
 * Only a type, which leaves no import in the built code; the library itself comes with the
 * import() below.
 */
type Client = typeof import('./crashReporter');

/** What a shop's network does every day; a report of it tells nobody anything. */
const EVERYDAY_FAILURES = [
  'Non-Error exception captured',
  'Network Error',
  'Handshake was canceled',
  'No error message',
  'The operation couldn’t be completed. Socket is not connected',
  'Server timeout elapsed without receiving a message from the server',
  'timeout of 0ms exceeded',
  'Failed to select transport before stop() was called',
  'The connection was stopped before the hub handshake could complete.',
  'Object captured as exception with keys: message',
  'Failed to start the HttpConnection before stop() was called.',
  'The connection was stopped during negotiation.',
  'Server returned an error on close:',
  'A timeout occurred.',
];

let client: Promise<Client> | null = null;

/** Without an address nothing is loaded and nothing ever leaves the till. */
export function startCrashReports(
  address: string | undefined = import.meta.env?.VITE_CRASH_REPORTS,
  environment?: string,
): void {
  // The first start with an address counts; a later one changes nothing, even with another
  // address.
  if (!address || client) return;
  client = import('./crashReporter').then((library) => {
    library.init({
      dsn: address,
      environment,
      ignoreErrors: EVERYDAY_FAILURES,
      beforeSend: maskReport,
      // Requests carry passwords and tokens.
      dataCollection: { httpBodies: [], httpHeaders: false, cookies: false, urlQueryParams: false },
    });
    return library;
  });
  // A failed load is told once on the console. The rejected promise stays, so there is no second
  // attempt.
  client.catch((error) => console.warn('Crash reports are off:', error));
}

/**
 * Reports run in the order they were called, so a tag set before an error goes with it. The catch
 * swallows a failed load as well as a throwing report, so reporting never disturbs its caller.
 */
function withClient(report: (library: Client) => void): void {
  client?.then(report).catch(() => {});
}

export const reportError = (error: unknown, tags: Record<string, string> = {}): void =>
  withClient((library) => void library.captureException(error, { tags }));

export const reportMessage = (text: string, level: 'info' | 'warning' | 'error' = 'info'): void =>
  withClient((library) => void library.captureMessage(text, level));

/** Goes with every report from now on. */
export const setCrashTag = (name: string, value: string | number | null | undefined): void =>
  withClient((library) => library.setTag(name, value ?? undefined));

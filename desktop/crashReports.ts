import { maskReport } from '../src/core/log/maskReport';

/** What happens at every till, every day. */
const EVERYDAY_FAILURES = ['Non-Error exception captured', 'Network Error'];

/** Settles when the report is on its way, or has been given up. */
type Report = (error: unknown) => Promise<void>;

async function openClient(address: string): Promise<Report> {
  const { createStackParser, createTransport, dedupeIntegration, eventFiltersIntegration } = await import(
    '@sentry/core'
  );
  const { nodeStackLineParser, ServerRuntimeClient } = await import('@sentry/core/server');
  const client = new ServerRuntimeClient({
    dsn: address,
    environment: 'production',
    ignoreErrors: EVERYDAY_FAILURES,
    beforeSend: maskReport,
    sendDefaultPii: true,
    integrations: [dedupeIntegration(), eventFiltersIntegration()],
    stackParser: createStackParser(nodeStackLineParser()),
    transport: (options) =>
      createTransport(options, async ({ body }) => {
        const { status, headers } = await fetch(options.url, { method: 'POST', body: body as BodyInit });
        return {
          statusCode: status,
          headers: {
            'x-sentry-rate-limits': headers.get('X-Sentry-Rate-Limits'),
            'retry-after': headers.get('Retry-After'),
          },
        };
      }),
  });
  client.init();
  return async (error) => {
    client.captureException(error);
    await client.flush(2000);
  };
}

/**
 * One broken link must not take the till's windows with it: the host logs what nobody caught, reports it and goes on.
 * The answered function does so for what was caught. Without an address nothing is sent.
 */
export function watchForCrashes(address: string | undefined): Report {
  const client = address ? openClient(address) : null;
  client?.catch((error) => console.warn('Crash reports are off:', error));
  const report: Report = async (error) => {
    console.error(error);
    await client?.then((send) => send(error)).catch(() => {});
  };
  // Whoever read along may have gone; saying so would fail in the same way.
  for (const stream of [process.stdout, process.stderr]) stream.on('error', () => {});
  process.on('uncaughtException', report);
  process.on('unhandledRejection', report);
  return report;
}

/** What happens at every till, every day. */
const EVERYDAY_FAILURES = ['Non-Error exception captured', 'Network Error'];

type Report = (error: unknown) => void;

async function openClient(address: string): Promise<Report> {
  const { createStackParser, createTransport, dedupeIntegration, eventFiltersIntegration } = await import(
    '@sentry/core'
  );
  const { nodeStackLineParser, ServerRuntimeClient } = await import('@sentry/core/server');
  const client = new ServerRuntimeClient({
    dsn: address,
    environment: 'production',
    ignoreErrors: EVERYDAY_FAILURES,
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
  return (error) => void client.captureException(error);
}

/** One broken link must not take the till's windows with it: the host logs what nobody caught, reports it and goes on. */
export function watchForCrashes(address: string | undefined): void {
  const report = address ? openClient(address) : null;
  report?.catch((error) => console.warn('Crash reports are off:', error));
  const take = (error: unknown): void => {
    console.error('Uncaught:', error);
    report?.then((send) => send(error)).catch(() => {});
  };
  process.on('uncaughtException', take);
  process.on('unhandledRejection', take);
}

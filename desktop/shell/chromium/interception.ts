import type { CDPSession, Protocol } from 'puppeteer-core';
import type { PageAnswer, WindowService } from '../shell';

type Paused = Protocol.Fetch.RequestPausedEvent;
type Header = Protocol.Fetch.HeaderEntry;

const toEntries = (headers: PageAnswer['headers']): Header[] =>
  Object.entries(headers).map(([name, value]) => ({ name, value }));

const lowerCase = (headers: Record<string, string>): Record<string, string> =>
  Object.fromEntries(Object.entries(headers).map(([name, value]) => [name.toLowerCase(), value]));

/** The back office may know nothing of pages from other origins; a browser then keeps its answers from the till. */
function openToPage({ request, responseStatusCode, responseHeaders = [] }: Paused, origin: string) {
  const has = (name: string): boolean => responseHeaders.some((header) => header.name.toLowerCase() === name);
  if (has('access-control-allow-origin')) return {};
  const asked = lowerCase(request.headers);
  const isPreflight = request.method === 'OPTIONS' && !!asked['access-control-request-method'];
  return {
    responseCode: isPreflight ? 204 : responseStatusCode,
    responsePhrase: isPreflight ? 'No Content' : undefined,
    responseHeaders: [
      ...responseHeaders,
      ...toEntries({
        'Access-Control-Allow-Origin': origin,
        'Access-Control-Allow-Credentials': 'true',
        'Access-Control-Allow-Methods': asked['access-control-request-method'] ?? request.method,
        'Access-Control-Allow-Headers': asked['access-control-request-headers'] ?? '',
      }),
    ],
  };
}

/** Everything that the till's own pages load comes from the host, and no other page ever opens in its windows. */
export async function interceptRequests(session: CDPSession, service: WindowService): Promise<void> {
  const { pageOrigin, backOffice } = service;
  const isOurs = (url: string): boolean => url.startsWith(`${pageOrigin}/`) || url.startsWith('app-file:');

  const answer = async ({ requestId, request, resourceType }: Paused): Promise<void> => {
    const { status, headers, body } = await service.answer({ url: request.url, headers: lowerCase(request.headers) });
    if (resourceType === 'Document' && status >= 400) {
      // A window that can't show its page says so; it doesn't show the refusal in the page's place.
      await session.send('Fetch.failRequest', { requestId, errorReason: 'Failed' });
      return;
    }
    await session.send('Fetch.fulfillRequest', {
      requestId,
      responseCode: status,
      responseHeaders: toEntries(headers),
      body: Buffer.from(body).toString('base64'),
    });
  };

  const handle = async (paused: Paused): Promise<void> => {
    const { requestId, request, resourceType, responseStatusCode, responseErrorReason } = paused;
    if (isOurs(request.url)) await answer(paused);
    else if (responseErrorReason)
      await session.send('Fetch.failRequest', { requestId, errorReason: responseErrorReason });
    else if (responseStatusCode !== undefined)
      await session.send('Fetch.continueResponse', { requestId, ...openToPage(paused, pageOrigin) });
    else if (resourceType === 'Document')
      await session.send('Fetch.failRequest', { requestId, errorReason: 'Aborted' });
    else await session.send('Fetch.continueRequest', { requestId });
  };

  // A page that has gone doesn't wait for its answers.
  session.on('Fetch.requestPaused', (paused) => void handle(paused).catch(() => {}));
  await session.send('Fetch.enable', {
    patterns: [
      { urlPattern: `${pageOrigin}/*` },
      { urlPattern: 'app-file://*' },
      { urlPattern: '*', resourceType: 'Document' },
      ...(backOffice ? [{ urlPattern: `${new URL(backOffice).origin}/*`, requestStage: 'Response' as const }] : []),
    ],
  });
}

/** Addresses that the policy names in all letters, because it trusts no plain http. */
function plainAddresses(backOffice: string | undefined): string[] {
  const address = backOffice ? new URL(backOffice) : null;
  return address?.protocol === 'http:' ? [`http://${address.host}`, `ws://${address.host}`] : [];
}

/** What the till's pages may load and reach; the back office is added when it is reached without encryption. */
export function contentPolicy(backOffice?: string): string {
  const sources: Record<string, string[]> = {
    'default-src': ["'self'", 'app-file:', 'data:', 'blob:'],
    'connect-src': ["'self'", 'https:', 'wss:', ...plainAddresses(backOffice)],
    'img-src': ["'self'", 'app-file:', 'data:', 'https:', 'blob:'],
    'media-src': ["'self'", 'app-file:', 'data:', 'blob:'],
    'font-src': ["'self'", 'data:'],
    'style-src': ["'self'", "'unsafe-inline'"],
    'script-src': ["'self'"],
  };
  return Object.entries(sources)
    .map(([directive, allowed]) => `${directive} ${allowed.join(' ')}`)
    .join('; ');
}

/** The document carries a policy in its head as well: the stricter of the two would win. */
export const withContentPolicy = (html: string, policy: string): string =>
  html.replace(/(http-equiv="Content-Security-Policy" content=")[^"]*/, (_found, start: string) => start + policy);

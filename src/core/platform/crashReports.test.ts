// @vitest-environment jsdom
import { expect, test, vi } from 'vitest';
import { watchForCrashes } from '../../../desktop/crashReports';
import { reportError, startCrashReports } from './crashReports';

const ADDRESS = 'https://key@reports.example/1';

test('a crash report of the page or the host tells nobody’s password, token or card', async () => {
  const sent: string[] = [];
  vi.stubGlobal('fetch', async (_address: string, { body }: RequestInit) => {
    // The library may send its body as text or as bytes; both are kept as text so that the checks
    // can search them.
    sent.push(typeof body === 'string' ? body : new TextDecoder().decode(body as Uint8Array<ArrayBuffer>));
    return new Response();
  });
  // Silenced before the start, because the library wraps the console methods it finds, and a spy
  // laid on afterwards would replace that wrapper.
  vi.spyOn(console, 'warn').mockReturnValue();
  vi.spyOn(console, 'error').mockReturnValue();
  startCrashReports(ADDRESS);
  // What the console says before the library is there goes into no report; nor does the same fault twice.
  let attempt = 0;
  await vi.waitUntil(() => {
    attempt += 1;
    console.warn('Not taken:', { token: 's3cret' }, 'paid with 4111111111111111');
    reportError(new Error(`${attempt}. {"password":"s3cret"}`));
    return sent.join().includes('Not taken');
  });
  await watchForCrashes(ADDRESS)(new Error('In the host: {"password":"s3cret"}'));
  // Proves that the host's report was sent at all; without it the check below could pass on the
  // page's reports alone.
  expect(sent.join()).toContain('In the host');
  expect(sent.join()).not.toMatch(/s3cret|4111111111111111/);
});

// @vitest-environment jsdom
import { act, render } from '@testing-library/react';
import { expect, test, vi } from 'vitest';

// Hoisted above the imports, so that modules which read these globals while they load find them.
// The screen is wider than high, which counts as landscape.
vi.hoisted(() => {
  Object.assign(globalThis, { handheldPlatform: 'android' });
  Object.defineProperties(globalThis.screen, { width: { value: 1280 }, height: { value: 800 } });
});

import { browserDevice } from '@/core/platform/browserDevice';
import { useDeviceType } from './deviceType';

const Layout = () => <p>{useDeviceType()}</p>;

test('a till that stands on a counter gets the layout of a desktop as soon as it has said what it is', async () => {
  let answer = (_word: string): void => {};
  const deviceType = vi.fn(() => new Promise<string>((resolve) => (answer = resolve)));
  globalThis.tillShell = { deviceService: { ...browserDevice, deviceType } };
  const page = render([1, 2].map((place) => <Layout key={place} />));
  // No answer yet, so the size decides: jsdom's window of 1024 by 768 has a diagonal of 1280, and
  // 1280 / 160 = 8 inches lies between 7 and 13.
  expect(page.container.textContent).toBe('tablettablet');
  await act(async () => answer('desktop'));
  expect(page.container.textContent).toBe('desktopdesktop');
  expect(deviceType).toHaveBeenCalledOnce();
});

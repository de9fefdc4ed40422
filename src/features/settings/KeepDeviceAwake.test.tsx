// @vitest-environment jsdom
import { act, cleanup, render } from '@testing-library/react';
import { Provider } from 'react-redux';
import { legacy_createStore } from 'redux';
import { afterEach, expect, test } from 'vitest';
import { KeepDeviceAwake } from './KeepDeviceAwake';

/** A tablet's browser. */
const battery = Object.assign(new EventTarget(), { charging: false, level: 0.5 });
/**
 * Every lock ever requested stays in this list, so one that was left unreleased shows up even
 * after a newer one was let go.
 */
const locks: { released: boolean; release: () => Promise<void> }[] = [];
const wakeLock = {
  async request() {
    const lock = {
      released: false,
      release: async () => {
        lock.released = true;
      },
    };
    locks.push(lock);
    return lock;
  },
};
// jsdom has neither of these, so they have to be in place before the component is rendered.
Object.assign(navigator, { wakeLock, getBattery: async () => battery });

const isHeld = () => locks.some(({ released }) => !released);
const plug = (charging: boolean, level: number) =>
  act(async () => {
    // The new values are set before the event, so that a listener that reads the battery then
    // finds them.
    Object.assign(battery, { charging, level });
    battery.dispatchEvent(new Event('chargingchange'));
  });
const open = (keepDeviceAwake?: object) =>
  act(async () => {
    const store = legacy_createStore(() => ({ config: { posConfigV2: { keepDeviceAwake } } }));
    render(
      <Provider store={store}>
        <KeepDeviceAwake />
      </Provider>,
    );
  });

afterEach(() => {
  cleanup();
  // The list is shared by the tests; a lock left in it could make the next one look bright.
  locks.length = 0;
});

// A missing setting counts as on, while an unknown number keeps nothing awake.
test.each([
  ['nothing is set', undefined, true],
  ['it is on', { intValue: 1 }, true],
  ['it is off', { intValue: 0 }, false],
  ['it is something unknown', { intValue: 7 }, false],
])('the screen when %s', async (_what, setting, isBright) => {
  await open(setting);
  expect(isHeld()).toBe(isBright);
});

test('the screen stays bright only while the battery charges, and is let go with the till', async () => {
  await open({ intValue: 2 });
  expect(isHeld()).toBe(false);
  await plug(true, 0.5);
  expect(isHeld()).toBe(true);
  // Plugged in but full is not charging, so the lock has to go.
  await plug(true, 1);
  expect(isHeld()).toBe(false);
  await plug(true, 0.9);
  await act(async () => cleanup());
  expect(isHeld()).toBe(false);
});

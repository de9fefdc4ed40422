/*
 * Checks DisplayWindow against a host whose answers the test holds back, so that changes can fall
 * before, during or after a request to open. Each test compares the full list of host calls, which
 * also proves that no extra call was made.
 */
import { setImmediate } from 'node:timers/promises';
import { expect, test } from 'vitest';
import { DisplayWindow } from './displayWindow';

const [left, right] = ['left', 'right'].map((id) => ({ id, width: 1024, height: 768 })) as [never, never];

/** A host that answers when the test says so, and closes its window whenever a screen goes. */
function setUp() {
  const done: string[] = [];
  const answers: ((isOpen: boolean) => void)[] = [];
  const display = new DisplayWindow({
    openWindow: (id) => {
      done.push(`open ${id}`);
      return new Promise((resolve) => answers.push(resolve));
    },
    // push gives the new length, so this pushes and resolves to true in one go.
    closeWindow: async () => done.push('close') > 0,
  });
  const answer = async (isOpen: boolean) => {
    // The oldest open request is answered first.
    answers.shift()?.(isOpen);
    // Lets the awaiting code in DisplayWindow run on, including a second judgement, before the
    // test looks.
    await setImmediate();
  };
  return { display, done, answer };
}

test('opens on the first screen while the shop wants it', async () => {
  const { display, done, answer } = setUp();
  display.setOn(true);
  display.setScreens([]);
  expect(done).toEqual([]);
  display.setScreens([left, right]);
  await answer(true);
  display.setScreens([left, right]);
  display.setOn(false);
  expect(done).toEqual(['open left', 'close']);
});

test('opens again on the screen that remains', async () => {
  const { display, done, answer } = setUp();
  display.setOn(true);
  display.setScreens([left, right]);
  await answer(true);
  // No close is expected: a screen has gone, so the window already counts as closed.
  display.setScreens([right]);
  expect(done).toEqual(['open left', 'open right']);
});

test('asks again after a refusal only when something has changed', async () => {
  const { display, done, answer } = setUp();
  display.setOn(true);
  display.setScreens([left]);
  await answer(false);
  expect(done).toEqual(['open left']);
  display.setScreens([right]);
  // Arrives while the request for the right screen is pending, so it is acted on only after that
  // answer.
  display.setScreens([left]);
  await answer(false);
  expect(done).toEqual(['open left', 'open right', 'open left']);
});

test('closes a window that opens after the shop has changed its mind', async () => {
  const { display, done, answer } = setUp();
  display.setOn(true);
  display.setScreens([left]);
  display.setOn(false);
  await answer(true);
  expect(done).toEqual(['open left', 'close']);
});

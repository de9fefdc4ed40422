/*
 * Checks the notification sound against a fake `Audio` and fake timers: `played` collects the
 * position at which each play began.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { destroySoundPlayer, playNotificationSound } from './sound';

const played: number[] = [];
let player: { currentTime: number };

beforeEach(() => {
  vi.useFakeTimers();
  played.length = 0;
  vi.stubGlobal(
    'Audio',
    class {
      currentTime = 0;
      constructor() {
        player = this;
      }
      play = async () => {
        played.push(this.currentTime);
        // As if the sound had got under way: the next play counts as 0 only if the player was
        // rewound.
        this.currentTime = 0.3;
      };
      pause = () => {};
    },
  );
});

afterEach(() => {
  // The player outlives a test in its module. Dropping it makes the next test construct `Audio`
  // anew, which the last test relies on.
  destroySoundPlayer();
  vi.unstubAllGlobals();
  vi.useRealTimers();
});

test('two in quick succession begin anew instead of sounding over each other', async () => {
  await playNotificationSound();
  const first = player;
  await playNotificationSound();
  expect([played, player]).toEqual([[0, 0], first]);
});

test('it repeats as long as somebody waits, and the newest call decides', async () => {
  let isWaiting = true;
  const shouldRepeatNotification = () => isWaiting;
  void playNotificationSound({ repeatInterval: 10, shouldRepeatNotification });
  await vi.advanceTimersByTimeAsync(5_000);
  void playNotificationSound({ repeatInterval: 10, shouldRepeatNotification });
  await vi.advanceTimersByTimeAsync(20_000);
  // Plays at 0 s and 5 s, then repeats at 15 s and 25 s; the second call cancelled the one due at
  // 10 s.
  expect(played).toHaveLength(4);
  isWaiting = false;
  await vi.advanceTimersByTimeAsync(10_000);
  isWaiting = true;
  await vi.advanceTimersByTimeAsync(60_000);
  // The "no" at 35 s set no new timer, so a later "yes" revives nothing.
  expect(played).toHaveLength(4);

  void playNotificationSound({ repeatInterval: 10, shouldRepeatNotification });
  void playNotificationSound();
  await vi.advanceTimersByTimeAsync(60_000);
  expect(played).toHaveLength(6);
});

test('a machine without a sound card goes on all the same', async () => {
  vi.stubGlobal('Audio', undefined);
  await expect(playNotificationSound()).resolves.toBeUndefined();
});

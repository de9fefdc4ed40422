import { AppLogger, addPosErrorLog } from '@/core/log/appLogger';
import { backgroundExecution } from '@/core/platform/backgroundExecution';
import type { TimerId } from '@/core/utils/clock';

interface RepeatOptions {
  /** Seconds; 0 plays it once. */
  repeatInterval?: number;
  /** Asked before each repeat: "no" ends them. */
  shouldRepeatNotification?: () => boolean;
}

/** Found by the build, and by tools that know no sounds. */
const CHIME = new URL('../chime.wav', import.meta.url).href;

let player: HTMLAudioElement | null = null;
let repeat: TimerId | null = null;

function makePlayer(): HTMLAudioElement | null {
  try {
    return new Audio(CHIME);
  } catch (error) {
    void AppLogger.error(`Error initializing sound player: ${(error as Error).message}`);
    return null;
  }
}

function stopRepeating(): void {
  backgroundExecution().clock.clearTimeout(repeat);
  repeat = null;
}

/** From its beginning, also while it still sounds: two at once would be one long noise. */
async function playOnce(): Promise<void> {
  player ??= makePlayer();
  if (!player) return;
  try {
    player.volume = 1;
    player.currentTime = 0;
    await player.play();
  } catch (error) {
    void addPosErrorLog(`Error playing notification sound: ${(error as Error).message}`);
  }
}

function repeatAfter(milliseconds: number, shouldRepeat: () => boolean): void {
  repeat = backgroundExecution().clock.setTimeout(() => {
    repeat = null;
    if (!shouldRepeat()) return;
    repeatAfter(milliseconds, shouldRepeat);
    void playOnce();
  }, milliseconds);
}

/** Whoever calls last decides about the repeats. Never rejects: a till without a sound still sells. */
export async function playNotificationSound(options: RepeatOptions = {}): Promise<void> {
  const { repeatInterval = 0, shouldRepeatNotification = () => false } = options;
  stopRepeating();
  if (repeatInterval > 0) repeatAfter(repeatInterval * 1000, shouldRepeatNotification);
  await playOnce();
}

export function destroySoundPlayer(): void {
  stopRepeating();
  player?.pause();
  player = null;
}

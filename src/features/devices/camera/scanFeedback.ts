import { messageOf } from '@/core/api/errors';
import { addPosLog } from '@/core/log/appLogger';

const PITCH = 1800;
const SECONDS = 0.08;
const LOUDNESS = 0.2;
const VIBRATION = 40;

let audio: AudioContext | null = null;

/** Whoever scans one thing after the other looks at the things, not at the screen. */
export function giveScanFeedback(): void {
  navigator.vibrate?.(VIBRATION);
  try {
    audio ??= new AudioContext();
    const tone = audio.createOscillator();
    const loudness = audio.createGain();
    tone.frequency.value = PITCH;
    loudness.gain.value = LOUDNESS;
    tone.connect(loudness).connect(audio.destination);
    tone.start();
    tone.stop(audio.currentTime + SECONDS);
  } catch (error) {
    void addPosLog(`Error playing scan beep: ${messageOf(error)}`);
  }
}

/*
 * Records key presses on the whole window while the user swipes a card, and works out from them
 * which prefix and suffix the reader puts around the card's data. Listening only fills the visible
 * rows; detecting fills them as well, but also gathers the swipe in a list of its own and ends by
 * itself after a pause in the typing. The result goes to the caller's callback, and a toast tells
 * how it went.
 */
import { useEffect, useState } from 'react';
import { useLatest } from '@/components/hooks/useLatest';
import { showToaster } from '@/core/toaster/toaster';
import { detectAffixes } from '@/features/devices/readers/affixDetection';
import type { CapturedKey } from '@/features/devices/readers/keys';
import { toCapturedKey } from '@/features/devices/readers/keys';
import { keepEnterFromButtons } from '@/features/devices/readers/listenToReader';

const MOST_ROWS = 300;
/**
 * In milliseconds. This bounds only the wait for the first key: each key replaces the timer with
 * one of SILENCE, so a swipe ends half a second after its last key.
 */
const LONGEST_WAIT = 15_000;
/** After so long the reader has typed the whole card. */
const SILENCE = 500;

type OnDetect = (prefix: string, suffix: string) => void;

export type CapturedRow = CapturedKey & { id: number };

function tell(keys: readonly CapturedKey[], onDetect: OnDetect): void {
  const found = detectAffixes(keys);
  if (!found) {
    showToaster('labels.hardware.magnetDetectFailed', { type: 'warning' });
    return;
  }
  onDetect(found.prefix, found.suffix);
  showToaster('labels.hardware.magnetDetectSuccess', { type: 'success', i18nOptions: { card: found.cardData } });
}

/** Shows the keys of a swipe, and finds out what stands around the card's number. */
export function useMagnetReaderDetection(onDetect: OnDetect) {
  // Holds the newest callback, so that a caller passing a new function on each render doesn't
  // restart a detection halfway through a swipe.
  const latest = useLatest(onDetect);
  const [rows, setRows] = useState<readonly CapturedRow[]>([]);
  const [isListening, setListening] = useState(false);
  const [isDetecting, setDetecting] = useState(false);
  const isOn = isListening || isDetecting;

  useEffect(() => {
    if (!isOn) return undefined;
    const onKeyDown = (event: KeyboardEvent): void => {
      keepEnterFromButtons(event);
      // Ids count on from the last row and not from the position, because old rows fall off the
      // front. With ids 0 to 299 shown, the next key gets 300 and row 0 goes. After clearing they
      // start at 0 again.
      setRows((known) => [...known, { ...toCapturedKey(event), id: (known.at(-1)?.id ?? -1) + 1 }].slice(-MOST_ROWS));
    };
    // Listens in the capture phase, before the focused element gets the key. Removing needs the
    // same flag, or the listener would stay.
    window.addEventListener('keydown', onKeyDown, true);
    return () => window.removeEventListener('keydown', onKeyDown, true);
  }, [isOn]);

  useEffect(() => {
    if (!isDetecting) return undefined;
    // Kept apart from the rows, which may still hold keys from before this swipe.
    const swipe: CapturedKey[] = [];
    const finish = (): void => {
      setDetecting(false);
      tell(swipe, latest.current);
    };
    let timer = setTimeout(finish, LONGEST_WAIT);
    const onKeyDown = (event: KeyboardEvent): void => {
      swipe.push(toCapturedKey(event));
      clearTimeout(timer);
      timer = setTimeout(finish, SILENCE);
    };
    window.addEventListener('keydown', onKeyDown, true);
    return () => {
      // Stopping early or unmounting lands here, so no verdict is given on a half-read swipe.
      clearTimeout(timer);
      window.removeEventListener('keydown', onKeyDown, true);
    };
  }, [isDetecting, latest]);

  return {
    rows,
    isOn,
    isDetecting,
    detect: () => setDetecting(true),
    startListening: () => setListening(true),
    stopListening() {
      setListening(false);
      setDetecting(false);
    },
    clearRows: () => setRows([]),
  };
}

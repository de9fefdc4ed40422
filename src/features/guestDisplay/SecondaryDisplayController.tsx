/*
 * Ties two long-lived objects to the life of one component: a poster that sends state, and a
 * window that follows screens and a setting. Each is made in an effect and kept in a ref, so that
 * a second effect can pass it later changes.
 */
import { useEffect, useRef } from 'react';
import { useStore } from 'react-redux';
import { hostApi } from '@/core/platform/hostApi';
import type { RootState } from '@/core/store/state';
import { useSetting } from '@/features/config/useSetting';
import { useActiveInvoiceStore } from '@/features/invoice/activeInvoiceStore';
import { DisplayPoster } from './displayPoster';
import { DisplayWindow } from './displayWindow';

function usePoster(): void {
  const store = useStore<RootState>();
  const poster = useRef<DisplayPoster>(undefined);
  const openInvoiceNo = useActiveInvoiceStore((state) => state.openInvoiceNo);
  // Must stand before the effect that calls showBill: effects run in order, so on mount the poster
  // is already there.
  useEffect(() => {
    const made = new DisplayPoster(store);
    poster.current = made;
    return () => made.stop();
  }, [store]);
  // biome-ignore lint/correctness/useExhaustiveDependencies: the display follows the bill on the screen
  useEffect(() => poster.current?.showBill(), [openInvoiceNo]);
}

function useDisplayWindow(): void {
  const isOn = useSetting('useSecondaryMonitor');
  const display = useRef<DisplayWindow>(undefined);
  useEffect(() => {
    const host = hostApi?.secondaryDisplay;
    if (!host) return;
    const made = new DisplayWindow(host);
    display.current = made;
    // Listening starts before the first list is asked for, so a change in between isn't missed.
    host.onScreensChange((screens) => made.setScreens(screens));
    host
      .getSecondaryScreens()
      .then((screens) => made.setScreens(screens))
      .catch((error) => console.error('[SecondaryDisplay] Failed to get screens:', error));
    return () => {
      host.removeScreensChangeListener();
      // Closes a window that is open when the component goes.
      made.setOn(false);
    };
  }, []);
  useEffect(() => display.current?.setOn(isOn), [isOn]);
}

/** Draws nothing: it keeps the guest's display open where there is a screen for it, and tells it what to show. */
export function SecondaryDisplayController() {
  usePoster();
  useDisplayWindow();
  return null;
}

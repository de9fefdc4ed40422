/*
 * Turns the wish to be visible into presence, in two effects. The first waits for the parent's
 * gate, then for leaving sheets, and sets `isPresented`. The second opens this sheet's own gate
 * after the slide; on the way out it closes the gate and reports a dismissal as long as the slide.
 */
import { useContext, useEffect, useState } from 'react';
import { sleep } from '@/core/utils/time';
import type { ParentSheetGate } from './parentSheetGate';
import { createParentSheetGate, ParentSheetContext } from './parentSheetGate';
import { trackSheetDismissal, whenSheetsSettled } from './sheetDismissals';

export const SLIDE_TIME = 200;

/** Brings a sheet up once the one around it stands and those on their way out have gone. */
export function useSheetPresence(visible: boolean): { isPresented: boolean; gate: ParentSheetGate } {
  const parent = useContext(ParentSheetContext);
  const [gate] = useState(createParentSheetGate);
  const [isPresented, setPresented] = useState(false);

  useEffect(() => {
    if (!visible) return;
    let isWanted = true;
    const present = async (): Promise<void> => {
      await parent?.whenPresented();
      await whenSheetsSettled();
      if (isWanted) setPresented(true);
    };
    present();
    return () => {
      // The waits can't be cancelled, so this stops a late one from presenting an unwanted sheet.
      isWanted = false;
      setPresented(false);
    };
  }, [visible, parent]);

  useEffect(() => {
    if (!isPresented) return;
    const standing = setTimeout(gate.markPresented, SLIDE_TIME);
    return () => {
      clearTimeout(standing);
      gate.markDismissed();
      trackSheetDismissal(sleep(SLIDE_TIME));
    };
  }, [isPresented, gate]);

  // `visible` turns false a render before the cleanup resets the state, so the sheet leaves at
  // once.
  return { isPresented: isPresented && visible, gate };
}

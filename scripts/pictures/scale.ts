import { createStore } from 'zustand/vanilla';
import type { BuiltInScaleState } from '@/core/platform/builtInScale';

const STEADY = 1;

/** What lies on the scale that some tills are built into. Only those that list it as a device show it. */
export const scale = createStore<BuiltInScaleState>(() => ({ net: 0, tare: 0, status: STEADY }));

const takeTare = async (tare: number): Promise<void> => scale.setState({ tare });

globalThis.tillShell ??= {};
globalThis.tillShell.builtInScale = {
  watch({ onState, onUsable }) {
    onState(scale.getState());
    onUsable(true);
    return scale.subscribe(onState);
  },
  setZero: async () => {},
  setTare: () => takeTare(scale.getState().net),
  setDigitalTare: takeTare,
  clearTare: () => takeTare(0),
  showDisplay: async () => {},
};

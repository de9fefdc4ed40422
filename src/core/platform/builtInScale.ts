/** What a scale says that the till itself is built into. */
export interface BuiltInScaleState {
  /** Grams, as is the tare. */
  net: number;
  tare: number;
  /** See the tests of its bits. */
  status: number;
}

export interface BuiltInScale {
  /** Tells what it says now and at each change, until the function that it gives is called. */
  watch(listener: { onState(state: BuiltInScaleState): void; onUsable(isUsable: boolean): void }): () => void;
  setZero(): Promise<unknown>;
  /** What lies on it now is the container. */
  setTare(): Promise<unknown>;
  setDigitalTare(grams: number): Promise<unknown>;
  clearTare(): Promise<unknown>;
  /** The scale's own display, which faces the guest. */
  showDisplay(isShown: boolean): Promise<unknown>;
}

const bit =
  (index: number) =>
  (status: number): boolean =>
    ((status >> index) & 1) === 1;

export const isWeightStable = bit(0);
export const isScaleOverloaded = bit(2);
export const calibrationError = bit(4);

export const builtInScale = (): BuiltInScale | null => globalThis.tillShell?.builtInScale ?? null;

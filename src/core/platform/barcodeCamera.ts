/** What the camera has read. */
export interface SeenCode {
  data: string;
  /** Some codes mean something else than they say. */
  raw?: string;
  /** The kind of code, such as "upc_a". */
  type: string;
}

export interface CameraView {
  facing: 'back' | 'front';
  isTorchOn: boolean;
  onCode: (code: SeenCode) => void;
}

/** The camera of a handheld, with something that knows barcodes. */
export interface BarcodeCamera {
  isThere(): Promise<boolean>;
  /**
   * Shows in this place what it sees, until the function that it gives is called. The buttons for the torch and the other
   * camera end the view and open a new one. A second one may open over the first, as when goods are scanned in a row, and
   * one of them needs a client's card.
   */
  open(place: HTMLElement, view: CameraView): () => void;
}

/** Nothing on the desktop and in a plain browser. */
export const barcodeCamera = (): BarcodeCamera | null => globalThis.tillShell?.barcodeCamera ?? null;

/** Android's way for programs to speak to one another: an action's name, and whatever comes with it. */
export interface SystemMessages {
  send(action: string, extras: Record<string, unknown>): void;
  /** Gives the function that stops listening. */
  listen(
    actions: readonly string[],
    category: string,
    onMessage: (extras: Record<string, unknown>) => void,
  ): () => void;
}

export const systemMessages = (): SystemMessages | null => globalThis.tillShell?.systemMessages ?? null;

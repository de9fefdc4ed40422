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

let messages: SystemMessages | null = null;

export const systemMessages = (): SystemMessages | null => messages;

/** For the shell of an Android device. */
export function setSystemMessages(given: SystemMessages | null): void {
  messages = given;
}

/** Code in a file of its own, which the first screen needn't wait for. */
export interface LaterCode<T> {
  /** Missing until it has come. */
  readonly value?: T;
  fetch(): Promise<T>;
}

const all: LaterCode<unknown>[] = [];

/** `laterCode(async () => (await import('…')).UsersScreen)`. */
export function laterCode<T>(load: () => Promise<T>): LaterCode<T> {
  const code: { value?: T; fetch: () => Promise<T> } = {
    fetch: async () => {
      code.value ??= await load();
      return code.value;
    },
  };
  all.push(code);
  return code;
}

/**
 * The first press of the day is as quick as all others, and a tablet that leaves its network lacks nothing. What comes may
 * bring more of its kind, which is fetched as well.
 */
export async function fetchAhead(): Promise<void> {
  for (const code of all)
    await code.fetch().catch((error) => console.warn('Code is fetched when it is needed:', error));
}

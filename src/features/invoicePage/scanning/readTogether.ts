/** What was read at one go, as the devices tell it that may have read it. */
export interface Read {
  /** When its last key was pressed. */
  readAt: number | undefined;
  /** The number, should it be a client's card. */
  card?: string;
  /** No product has this code. Null where the user reads so already. */
  unsold?: string | null;
  /** It was goods or a pass, or couldn't be taken now: the user knows. */
  isDone?: true;
}

/** Two devices hear the last key one after the other. What they make of it is taken once both have told. */
export function readTogether(take: (read: Read) => void): (part: Read) => void {
  let read: Read | null = null;
  const end = (): void => {
    const whole = read;
    read = null;
    if (whole) take(whole);
  };
  return (part) => {
    // A till that is busy hears the next code before it gets to its timers.
    if (read?.readAt !== part.readAt) end();
    read = { ...read, ...part };
    setTimeout(end);
  };
}

const LOCK = 'till';

/**
 * Two pages of one browser share what the disk holds, and would write over each other's sales. Resolves when this page
 * may work; `waiting` is called when another one does, and this one's turn comes when that is closed.
 */
export async function becomeTheTill(waiting: () => void): Promise<void> {
  const locks = globalThis.navigator?.locks;
  // Browsers offer none to pages from another machine that come without encryption.
  if (!locks) return;
  const forGood = new Promise<never>(() => {});
  await new Promise<void>((resolve) => {
    const hold = (): Promise<never> => {
      resolve();
      return forGood;
    };
    void locks.request(LOCK, { ifAvailable: true }, (lock) => {
      if (lock) return hold();
      waiting();
      void locks.request(LOCK, hold);
    });
  });
}

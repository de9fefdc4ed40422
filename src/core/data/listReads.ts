const MOST_READS = 5;

/**
 * For lists that the hub's messages change as well. An answer that was on its way while one came may be older than it, and
 * would drop the order that has just come in: so the list is asked for again. Gives nothing when a later read has answered
 * already.
 *
 *   const readOrders = listReads();
 *   const orders = await readOrders(() => fetchData('SharedOrders'), () => selectWebOrders(getState()));
 */
export function listReads() {
  let started = 0;
  let answered = 0;
  return async <T>(read: () => Promise<T>, present: () => unknown): Promise<T | undefined> => {
    for (let readsLeft = MOST_READS; ; readsLeft -= 1) {
      started += 1;
      const mine = started;
      const before = present();
      const answer = await read();
      if (mine < answered) return undefined;
      if (before !== present() && readsLeft > 1) continue;
      answered = mine;
      return answer;
    }
  };
}

type Subscriber = () => void;

let subscribers: readonly Subscriber[] = [];
let timer: ReturnType<typeof setInterval> | undefined;

function remove(subscriber: Subscriber): void {
  subscribers = subscribers.filter((other) => other !== subscriber);
  if (subscribers.length) return;
  clearInterval(timer);
  timer = undefined;
}

function tick(): void {
  for (const subscriber of subscribers) {
    try {
      subscriber();
    } catch (error) {
      remove(subscriber);
      console.error('CommonInterval subscriber failed', error);
    }
  }
}

/** One ticker for all that waits for a moment to come; it runs only while somebody waits. */
export const CommonInterval = {
  /** Calls back every second; gives the function that ends it. */
  subscribe(subscriber: Subscriber): () => void {
    subscribers = [...subscribers, subscriber];
    timer ??= setInterval(tick, 1000);
    return () => remove(subscriber);
  },
};

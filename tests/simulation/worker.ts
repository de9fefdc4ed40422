import { parentPort } from 'node:worker_threads';
import { evening } from './evening';

// What the tills complain of in a bad evening is no news.
console.error = () => {};
console.warn = () => {};

/** Plays the evenings whose numbers come in, and says what went wrong in each. */
parentPort?.on('message', async (seed: number) => {
  parentPort?.postMessage({ seed, problems: await evening(seed) });
});

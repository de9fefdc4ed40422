/**
 * Gives a promise that resolves once the milliseconds are over, and turns clock times into minutes
 * since midnight.
 */
export const sleep = (milliseconds: number): Promise<void> =>
  new Promise((resolve) => {
    setTimeout(resolve, milliseconds);
  });

/** Minutes since midnight. */
export const getTime = (time: { hours: () => number; minutes: () => number } | Date): number =>
  time instanceof Date ? time.getHours() * 60 + time.getMinutes() : time.hours() * 60 + time.minutes();

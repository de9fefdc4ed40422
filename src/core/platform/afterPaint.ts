const HIDDEN_PAGE_WAIT = 100;

/** Runs it once the screen shows what the last press did, and soon all the same on a page that isn't being painted. */
export function afterPaint(run: () => void): void {
  let isDone = false;
  const once = (): void => {
    if (isDone) return;
    isDone = true;
    run();
  };
  requestAnimationFrame(() => setTimeout(once, 0));
  setTimeout(once, document.visibilityState === 'hidden' ? 0 : HIDDEN_PAGE_WAIT);
}

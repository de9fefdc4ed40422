/** Answers true when it has dealt with the press. */
export type BackHandler = () => boolean | undefined;

const handlers: BackHandler[] = [];

/** A handheld's shell sends this to the document; it leaves the page unless the event's default was prevented. */
function onHardwareBackPress(event: Event): void {
  if (handlers.toReversed().some((handler) => handler() === true)) event.preventDefault();
}

/**
 * A browser's back button would leave the till, and log everybody out. It finds an entry of the history to go back over
 * instead, and counts as a handheld's key.
 */
export function catchBrowserBack(): void {
  const stay = (): void => history.pushState(null, '');
  stay();
  window.addEventListener('popstate', () => {
    document.dispatchEvent(new Event('hardwareBackPress', { cancelable: true }));
    stay();
  });
}

/** Listens to a handheld's back key until the answered function is called. The latest listener is asked first. */
export function onBackPress(handler: BackHandler): () => void {
  if (!handlers.length) document.addEventListener('hardwareBackPress', onHardwareBackPress);
  handlers.push(handler);
  return () => {
    handlers.splice(handlers.lastIndexOf(handler), 1);
    if (!handlers.length) document.removeEventListener('hardwareBackPress', onHardwareBackPress);
  };
}

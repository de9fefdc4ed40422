/** Answers true when it has dealt with the press. */
export type BackHandler = () => boolean | undefined;

const handlers: BackHandler[] = [];

/** A handheld's shell sends this to the document; it leaves the page unless the event's default was prevented. */
function onHardwareBackPress(event: Event): void {
  if (handlers.toReversed().some((handler) => handler() === true)) event.preventDefault();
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

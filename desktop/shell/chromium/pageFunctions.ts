/** Each runs inside a window of the till, sent there as text: it can use nothing but its arguments and the page. */

/** Keeps the browser's own keys from opening windows, leaving the page or closing the till. */
export function holdBrowserKeys(): void {
  const editing = ['a', 'c', 'v', 'x', 'y', 'z'];
  const browsers = ['F1', 'F3', 'F5', 'F6', 'F7', 'F11', 'F12', 'BrowserBack', 'BrowserForward', 'BrowserRefresh'];
  const isBrowsers = ({ key, ctrlKey, metaKey, altKey, shiftKey }: KeyboardEvent): boolean => {
    if (browsers.includes(key)) return true;
    if (altKey && !ctrlKey) return key === 'ArrowLeft' || key === 'ArrowRight' || key === 'Home';
    // With the right-hand Alt key, Windows reports Ctrl and Alt together: that types a character.
    if (!(ctrlKey || metaKey) || altKey) return false;
    return key.length === 1 ? shiftKey || !editing.includes(key.toLowerCase()) : key === 'Tab' || key === 'F4';
  };
  const prevent = (event: Event): void => event.preventDefault();
  const options = { capture: true, passive: false };
  addEventListener('keydown', (event) => isBrowsers(event) && event.preventDefault(), options);
  addEventListener('wheel', (event) => event.ctrlKey && event.preventDefault(), options);
  addEventListener('contextmenu', prevent, options);
  // A file dropped on the window would take the page's place.
  addEventListener('dragover', prevent);
  addEventListener('drop', prevent);
}

/** Calls `displaysChanged`, which the shell has put there, when a display comes, goes or changes. */
export async function watchDisplays(): Promise<void> {
  interface Details extends EventTarget {
    screens: EventTarget[];
  }
  const page = globalThis as unknown as { getScreenDetails(): Promise<Details>; displaysChanged(text: string): void };
  const tell = (): void => page.displaysChanged('');
  const details = await page.getScreenDetails();
  const watchEach = (): void => {
    for (const screen of details.screens) screen.addEventListener('change', tell);
  };
  details.addEventListener('screenschange', () => {
    watchEach();
    tell();
  });
  watchEach();
}

/** True when the user presses the notification, false when it goes unpressed. */
export function showNotification(title: string, body: string, silent: boolean): Promise<boolean> {
  return new Promise((resolve) => {
    const notification = new Notification(title, { body, silent });
    notification.addEventListener('click', () => {
      notification.close();
      resolve(true);
    });
    notification.addEventListener('close', () => resolve(false));
    notification.addEventListener('error', () => resolve(false));
  });
}

/** Pictures travel in base64. */
export async function scalePicture(picture: string, width: number, height: number): Promise<string | null> {
  const bytes = Uint8Array.from(atob(picture), (character) => character.charCodeAt(0));
  const size = { resizeWidth: width, resizeHeight: height, resizeQuality: 'high' } as const;
  const scaled = await createImageBitmap(new Blob([bytes]), size).catch(() => null);
  if (!scaled) return null;
  const canvas = new OffscreenCanvas(width, height);
  canvas.getContext('2d')?.drawImage(scaled, 0, 0);
  const reader = new FileReader();
  reader.readAsDataURL(await canvas.convertToBlob({ type: 'image/png' }));
  await new Promise((resolve) => reader.addEventListener('loadend', resolve));
  return String(reader.result).replace(/^.*,/, '');
}

/** The text that calls such a function. */
export const callText = <A extends unknown[]>(run: (...args: A) => unknown, ...args: A): string =>
  `(${run})(${args.map((argument) => JSON.stringify(argument)).join(',')})`;

import type { CDPSession, Protocol } from 'puppeteer-core';
import { Turns } from '../../../src/core/utils/turns';
import type { Display, DisplayChange } from '../shell';
import { callText, watchDisplays } from './pageFunctions';

function toDisplay(screen: Protocol.Emulation.ScreenInfo): Display {
  return {
    id: screen.id,
    primary: screen.isPrimary,
    bounds: { left: screen.left, top: screen.top, width: screen.width, height: screen.height },
    workArea: { left: screen.availLeft, top: screen.availTop, width: screen.availWidth, height: screen.availHeight },
  };
}

export async function readDisplays(session: CDPSession): Promise<Display[]> {
  const { screenInfos } = await session.send('Emulation.getScreenInfos');
  return screenInfos.map(toDisplay);
}

function compareDisplays(before: Display[], now: Display[]): DisplayChange | null {
  const has = (displays: Display[], { id }: Display): boolean => displays.some((display) => display.id === id);
  if (before.some((display) => !has(now, display))) return 'removed';
  if (now.some((display) => !has(before, display))) return 'added';
  return JSON.stringify(before) === JSON.stringify(now) ? null : 'changed';
}

/** The browser tells only its pages of displays that come and go; this one listens out of the reach of the page's own. */
export async function watchDisplayChanges(
  session: CDPSession,
  changed: (change: DisplayChange) => void,
): Promise<void> {
  const world = 'displays';
  let displays = await readDisplays(session);
  const turns = new Turns();
  const compare = async (): Promise<void> => {
    const now = await readDisplays(session);
    const change = compareDisplays(displays, now);
    displays = now;
    if (change) changed(change);
  };
  session.on('Runtime.bindingCalled', ({ name }) => {
    if (name !== 'displaysChanged') return;
    // One display that comes or goes is told several times: each waits for the comparison before it.
    turns.take(compare).catch((error) => console.warn('Displays:', error));
  });
  await session.send('Runtime.addBinding', { name: 'displaysChanged', executionContextName: world });
  await session.send('Page.addScriptToEvaluateOnNewDocument', { source: callText(watchDisplays), worldName: world });
}

import { matchPath } from 'react-router';
import type { ScreenRoute } from '../routes';

interface Entry {
  isShown: boolean;
  path: string;
}

/** Those that are to be shown now and have a screen: no press may lead to an empty one. */
export const offered = <E extends Entry>(entries: readonly E[], hasScreen: (path: string) => boolean) =>
  entries.filter(({ isShown, path }) => isShown && hasScreen(path)).map(({ isShown, ...route }) => route);

/** Whether a frame's table has the screen for a path below the frame. */
export const isAmong = (screens: readonly ScreenRoute[], path: string): boolean =>
  screens.some((screen) => matchPath(screen.path, path));

/** Lists are made anew at each look at the state; the same entries must not draw the screen again. */
export const isSameRoutes = (a: readonly object[], b: readonly object[]): boolean =>
  a.length === b.length && JSON.stringify(a) === JSON.stringify(b);

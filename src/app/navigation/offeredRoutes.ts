/** Those that are to be shown now. */
export const offered = <E extends { isShown: boolean }>(entries: readonly E[]) =>
  entries.filter(({ isShown }) => isShown).map(({ isShown, ...route }) => route);

/** Lists are made anew at each look at the state; the same entries must not draw the screen again. */
export const isSameRoutes = (a: readonly object[], b: readonly object[]): boolean =>
  a.length === b.length && JSON.stringify(a) === JSON.stringify(b);

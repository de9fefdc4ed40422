/**
 * For reads that can start again before their answer came: each start gives a function that tells whether its answer is
 * still the one to take.
 *
 *   const searches = latest();
 *   const isLatest = searches();
 *   const found = await search(text);
 *   if (isLatest()) show(found);
 */
export function latest(): () => () => boolean {
  let newest = 0;
  return () => {
    newest += 1;
    const mine = newest;
    return () => mine === newest;
  };
}

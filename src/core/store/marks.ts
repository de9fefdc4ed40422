import type { Fields } from './entries';

/** The names by which slices say that something is under way. "cardLoading" and its like are settings. */
const UNDER_WAY = /^(fetching|loading|loadingData|saving|readingCard|quantityLimitsLoading)$|(Fetching|Pending)$/;

/** What was under way ended with the page. */
export function withoutMarks(stored: Fields): Fields {
  const marks = Object.keys(stored).filter((name) => stored[name] === true && UNDER_WAY.test(name));
  return marks.length > 0 ? { ...stored, ...Object.fromEntries(marks.map((name) => [name, false])) } : stored;
}

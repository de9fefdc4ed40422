/**
 * A table whose order has places for what is still to be built. The type check misses every line but theirs: whoever
 * fills a place takes its name off the `Coming` ones.
 */
export type TableOf<Name extends string, Value, Coming extends Name> = Readonly<
  Record<Exclude<Name, Coming>, Value> & Partial<Record<Coming, Value>>
>;

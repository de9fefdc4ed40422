import { fetchData } from '@/core/api/fetchData';
import { emptyList } from '@/core/constants/empty';
import { addPosErrorLog } from '@/core/log/appLogger';

type Kind<V> = V extends readonly unknown[]
  ? 'list'
  : V extends object
    ? 'record'
    : V extends string
      ? 'string'
      : 'number';

/** The fields that screens, sums or the order of a list can't do without. */
export type Needs<T> = { readonly [K in keyof T]?: Kind<NonNullable<T[K]>> };

/** Makes of an answer what was asked for. The name is for the log. */
export type Reader<T> = (answer: unknown, name: string) => T;

type Fields = Record<string, unknown>;

const kindOf = (value: unknown): string => {
  if (Array.isArray(value)) return 'list';
  return typeof value === 'object' && value !== null ? 'record' : typeof value;
};

/** Records hold hashes of passwords and names of clients: the log gets to know their numbers only. */
function complain(name: string, record: unknown, lacking: string): void {
  const numbers = Object.entries(record ?? {}).filter(([, value]) => typeof value === 'number');
  const shown = JSON.stringify(Object.fromEntries(numbers.slice(0, 3)));
  void addPosErrorLog(`${name}: left out a record without ${lacking}: ${shown}`);
}

/** An empty text or list may come as nothing. For a missing number nothing stands: 0 could be a price, or a key. */
const EMPTY: Fields = { string: '', list: emptyList };

/** The record, if it is as it should be. */
function readRecord<T extends object>(sent: unknown, name: string, needs: Needs<T>): T[] {
  if (kindOf(sent) !== 'record') {
    complain(name, null, 'fields');
    return [];
  }
  let record = sent as Fields;
  for (const [field, kind] of Object.entries(needs) as [string, string][]) {
    const value = record[field] ?? EMPTY[kind];
    if (kindOf(value) !== kind) {
      complain(name, record, field);
      return [];
    }
    if (value !== record[field]) record = { ...record, [field]: value };
  }
  return [record as T];
}

/** Nothing stands for no records. */
function as<T extends 'list' | 'record'>(
  kind: T,
  answer: unknown,
  name: string,
): T extends 'list' ? unknown[] : Fields {
  if (kindOf(answer) === kind) return answer as never;
  if (answer !== null && answer !== undefined)
    void addPosErrorLog(`${name}: answered with something else than a ${kind}`);
  return (kind === 'list' ? [] : {}) as never;
}

const mapEntries = <V>(record: Fields, change: (value: unknown, key: string) => V[]): Record<string, V> =>
  Object.fromEntries(Object.entries(record).flatMap(([key, value]) => change(value, key).map((kept) => [key, kept])));

/** One record that isn't as it should be falls out alone: stored, it would bring down every screen that shows it. */
export const listOf =
  <T extends object>(needs: Needs<T>): Reader<T[]> =>
  (answer, name) =>
    as('list', answer, name).flatMap((record) => readRecord(record, name, needs));

/** The same for records by their keys. */
export const recordsByKey =
  <T extends object>(needs: Needs<T>): Reader<Record<string, T>> =>
  (answer, name) =>
    mapEntries(as('record', answer, name), (record) => readRecord(record, name, needs));

/** The same for lists by their keys. */
export const listsByKey = <T extends object>(needs: Needs<T>): Reader<Record<string, T[]>> => {
  const read = listOf(needs);
  return (answer, name) => mapEntries(as('record', answer, name), (list) => [read(list, name)]);
};

export const numberByKey: Reader<Record<string, number>> = (answer, name) =>
  mapEntries(as('record', answer, name), (value) => (typeof value === 'number' ? [value] : []));

/** For lists of bare numbers, such as ids, by their keys. */
export const numbersByKey: Reader<Record<string, number[]>> = (answer, name) =>
  mapEntries(as('record', answer, name), (list) => [
    (as('list', list, name) as number[]).filter((value) => typeof value === 'number'),
  ]);

/** Fetches records and gives those that are as they should be. */
export const fetchRecords = async <T>(
  url: string,
  read: Reader<T>,
  query?: Record<string, unknown>,
  version?: string,
): Promise<T> => read(await fetchData(url, query, version), url);

import type { EntryChanges, StoredEntry } from '@/core/platform/indexedEntries';
import type { Parts } from './parts';

export type Fields = Record<string, unknown>;
/** The fields of each slice. */
export type KeptState = Record<string, Fields | undefined>;

/** How a slice is kept. Without any of this each of its fields is an entry of its own. */
export interface KeptSlice<F extends string = string> {
  /** Only these fields; the others start afresh. */
  only?: readonly F[];
  /** What was under way ends with the page, and starts afresh. */
  ends?: readonly F[];
  /** A field may get parts one day; to take them away again would lose what earlier versions kept. */
  // biome-ignore lint/suspicious/noExplicitAny: each field has parts of its own kind
  parts?: Readonly<Partial<Record<F, Parts<any>>>>;
  /** Puts right what must not come back as it was. */
  restore?(stored: Fields): Fields;
}

export interface KeptSlices {
  never: readonly string[];
  /** What the first screen shows: it is read before all the rest. */
  first?: readonly string[];
  /** Slices that aren't named here are kept too. */
  slices: Readonly<Record<string, KeptSlice>>;
}

export interface StateEntries {
  isSame(before: KeptState, after: KeptState): boolean;
  /** What must go to the disk for it to hold the later state. */
  changes(before: KeptState, after: KeptState): EntryChanges;
  join(entries: readonly StoredEntry[]): JoinedEntries;
  joiner(): Joiner;
  restore(stored: KeptState): KeptState;
}

export interface JoinedEntries {
  state: KeptState;
  /** Entries that can't be read, or that an earlier version cut in another way: the disk wants writing afresh. */
  unfit: string[];
}

/** Puts entries together as they are read. */
export interface Joiner {
  take(entries: readonly StoredEntry[]): void;
  end(): JoinedEntries;
}

const parse = (text: string): unknown => {
  try {
    return JSON.parse(text);
  } catch {
    return undefined;
  }
};

/** What can't be written as text must not keep all the rest from the disk. */
function stringify(name: string, content: unknown): string | undefined {
  try {
    return JSON.stringify(content);
  } catch (error) {
    console.error(`${name} can't be stored`, error);
    return undefined;
  }
}

/** Cuts the state into entries and puts it together again. An entry is called slice/field or slice/field/part. */
export function stateEntries({ never, slices }: KeptSlices): StateEntries {
  const transient = new Set(never);
  const known = new Map(Object.entries(slices));
  const startsAfresh = (slice: string, field: string): boolean => !!known.get(slice)?.ends?.includes(field);
  const partsOf = (slice: string, field: string) => new Map(Object.entries(known.get(slice)?.parts ?? {})).get(field);

  function* changedFields(before: KeptState, after: KeptState): Generator<[slice: string, field: string]> {
    for (const slice in after) {
      if (before[slice] === after[slice] || transient.has(slice)) continue;
      const [earlier = {}, later = {}] = [before[slice], after[slice]];
      const fields = known.get(slice)?.only ?? new Set([...Object.keys(earlier), ...Object.keys(later)]);
      for (const field of fields) {
        if (earlier[field] !== later[field] && !startsAfresh(slice, field)) yield [slice, field];
      }
    }
  }

  function changes(before: KeptState, after: KeptState): EntryChanges {
    const put = new Map<string, string>();
    const remove: string[] = [];
    const change = (name: string, content: unknown): void => {
      const text = stringify(name, content);
      if (text === undefined) remove.push(name);
      else put.set(name, text);
    };
    for (const [slice, field] of changedFields(before, after)) {
      const name = `${slice}/${field}`;
      const [earlier, later] = [before[slice]?.[field], after[slice]?.[field]];
      const parts = partsOf(slice, field);
      if (!parts) {
        change(name, later);
        continue;
      }
      const present = later ?? parts.join(new Map());
      parts.compare(earlier ?? undefined, present, (part, content) => change(`${name}/${part}`, content));
    }
    return { put, remove };
  }

  function joiner(): Joiner {
    const state: KeptState = {};
    const unfit: string[] = [];
    const cut = new Map<string, Map<string, unknown>>();
    const takeOne = ([name, text]: StoredEntry): void => {
      const [slice = '', field = '', ...rest] = name.split('/');
      if (startsAfresh(slice, field)) return;
      const content = parse(text);
      const isPart = rest.length > 0;
      const parts = partsOf(slice, field);
      const isCut = parts !== undefined;
      if (content === undefined || isPart !== isCut || transient.has(slice)) unfit.push(name);
      if (content === undefined || (isPart && !isCut) || transient.has(slice)) return;
      if (isPart) {
        const whole = `${slice}/${field}`;
        cut.set(whole, (cut.get(whole) ?? new Map()).set(rest.join('/'), parts?.take?.(content) ?? content));
      } else {
        state[slice] = { ...state[slice], [field]: content };
      }
    };
    return {
      take: (entries) => entries.forEach(takeOne),
      end() {
        for (const [name, contents] of cut) {
          const [slice = '', field = ''] = name.split('/');
          state[slice] = { ...state[slice], [field]: partsOf(slice, field)?.join(contents) };
        }
        return { state, unfit };
      },
    };
  }

  function join(entries: readonly StoredEntry[]): JoinedEntries {
    const all = joiner();
    all.take(entries);
    return all.end();
  }

  function restore(stored: KeptState): KeptState {
    const slices = Object.entries(stored).map(([name, fields = {}]) => [
      name,
      known.get(name)?.restore?.(fields) ?? fields,
    ]);
    return Object.fromEntries(slices);
  }

  return {
    isSame: (before, after) => changedFields(before, after).next().done === true,
    changes,
    join,
    joiner,
    restore,
  };
}

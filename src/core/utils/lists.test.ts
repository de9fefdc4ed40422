/*
 * Checks how stored lists take in changes: by key, in which order, and when the very same list
 * must come back.
 */
import { expect, test } from 'vitest';
import { deleteData, mergeUpdatedData, mergeUpdatedDataDeep, sortBy } from './lists';

const ids = (list: { id: unknown }[]) => list.map((item) => item.id);

test('a list from the back office replaces the same keys and puts number keys in order', () => {
  const stored = [
    { id: 30, name: 'old' },
    { id: 4, name: 'stays' },
  ];
  const merged = mergeUpdatedData(
    [
      { id: 30, name: 'new' },
      { id: 7, name: 'joins' },
    ],
    stored,
    'id',
  );
  // The stored 30 came first, yet the merge collects items in a record, whose whole-number keys
  // are listed in ascending order: 4, 7, 30.
  expect(merged).toEqual([
    { id: 4, name: 'stays' },
    { id: 7, name: 'joins' },
    { id: 30, name: 'new' },
  ]);
});

test('codes that are names of object members are keys like any other', () => {
  // On an ordinary object, assigning to `__proto__` would set the prototype instead of adding a
  // key, and that item would be lost.
  const merged = mergeUpdatedData([{ id: 'constructor' }, { id: '__proto__' }], [{ id: 'a' }], 'id');
  expect(ids(merged)).toEqual(['a', 'constructor', '__proto__']);
});

test('nothing new gives back the stored list itself, so that nobody redraws', () => {
  const stored = [{ id: 1 }];
  expect(mergeUpdatedData([], stored, 'id')).toBe(stored);
  // The text '1' is not the number 1 to the Set of ids, so nothing is removed.
  expect(deleteData(stored, ['1'], 'id')).toBe(stored);
});

test('the deep merge lays nested records over each other and replaces lists', () => {
  const stored = [{ id: 1, inner: { a: 1, b: 2 }, list: [1, 2] }];
  const changed = [{ id: 1, inner: { b: 3 }, list: [9] }] as typeof stored;
  expect(mergeUpdatedDataDeep(changed, stored, 'id')).toEqual([{ id: 1, inner: { a: 1, b: 3 }, list: [9] }]);
});

test.each([
  ['a name', ['Mia', null, 'ann', undefined, 'Bo'], [null, undefined, 'ann', 'Bo', 'Mia']],
  ['a number', [3, undefined, 1, null, 2], [undefined, null, 1, 2, 3]],
])('who has no %s leaves the order of the others alone', (_, values, sorted) => {
  const list = values.map((value) => ({ value }));
  // Missing values count as '' beside texts and 0 beside numbers, so they come first here, in the
  // order they had. Without regard to case, "ann" goes before "Bo".
  expect(sortBy(list, 'value', false).map(({ value }) => value)).toEqual(sorted);
});

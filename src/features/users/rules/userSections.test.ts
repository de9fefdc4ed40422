import { expect, test } from 'vitest';
import { mapUsersToSections } from './userSections';

const named = (...names: (string | undefined)[]) => names.map((firstName, vxUserId) => ({ vxUserId, firstName }));

test('names stand by letter, whatever their case, in rows', () => {
  const sections = mapUsersToSections(named('zoe', 'Adam', 'Zack', undefined, 'Zed', 'õie'), 2);
  expect(sections.map(({ title, data }) => [title, data.map((row) => row.map(({ firstName }) => firstName))])).toEqual([
    ['', [[undefined]]],
    ['A', [['Adam']]],
    ['Z', [['Zack', 'Zed'], ['zoe']]],
    ['Õ', [['õie']]],
  ]);
});

import { expect, test } from 'vitest';
import { salesPeople } from './salesPeople';

const users = [
  { vxUserId: 1, firstName: 'Ada', lastName: 'Lindqvist' },
  { vxUserId: 2, firstName: 'Ines', lastName: 'Adamson' },
  { vxUserId: 3, firstName: 'Root', lastName: 'Admin', userMode: 2 },
  { vxUserId: 4, firstName: 'Adam', lastName: 'Gone', isActive: false },
];
const userSalePoints = { 1: [{ salePointId: 7 }], 3: [{ salePointId: 7 }] };

test.each<[string, number | null, number[]]>([
  ['', null, [1, 2]],
  ['', 7, [1]],
  ['LIND  ad', null, [1]],
  ['ada', null, [1, 2]],
  ['root', null, []],
  [' Root   admin ', 7, [3]],
])('%j among those of sale point %s finds %j', (searched, salePointId, ids) => {
  const found = salesPeople(users, { searched, userSalePoints, salePointId });
  expect(found.map(({ vxUserId }) => vxUserId)).toEqual(ids);
});

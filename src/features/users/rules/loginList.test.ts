import { expect, test } from 'vitest';
import type { PosUser } from '../types';
import { loginList } from './loginList';

const users: PosUser[] = [
  { vxUserId: 1, firstName: 'Ada', lastName: 'Lindqvist', userGid: 1 },
  { vxUserId: 2, firstName: 'Remote', lastName: 'Support', userGid: 1, userMode: 1 },
  { vxUserId: 3, firstName: 'Adam', userGid: 2 },
  { vxUserId: 4, firstName: 'Ada', lastName: 'Orders', userGid: 1 },
  { vxUserId: 5, firstName: 'Ada', lastName: 'Gone', userGid: 1, isActive: false },
  { vxUserId: 6, firstName: 'Bo', userGid: 1 },
];
const rules = {
  rightsByGroup: new Map([
    [1, { Login: true }],
    [2, { Login: false }],
  ]),
  standAloneUserId: 4,
};

test.each<[search: string, showHidden: boolean, ids: number[]]>([
  ['', false, [1, 6]],
  ['', true, [1, 2, 6]],
  [' ADA l', false, [1]],
  ['suppor', false, []],
  ['SUPPORT', false, [2]],
  ['remote support', false, []],
  ['suppor', true, [2]],
])('searching "%s" (hidden ones shown: %s) offers %j', (search, showHidden, ids) => {
  expect(loginList(users, rules, search, showHidden).map(({ vxUserId }) => vxUserId)).toEqual(ids);
});

/*
 * Checks which of several invented interfaces counts as the shop's network; a loopback entry joins
 * each case and must never win.
 */
import { expect, it } from 'vitest';
import { findLanInterface } from './lanInterface';

const on = (address: string, netmask = '255.255.255.0') => [
  { address, netmask, family: 'IPv4' as const, internal: false },
];
const loopback = { lo: [{ address: '127.0.0.1', netmask: '255.0.0.0', family: 'IPv4' as const, internal: true }] };

it.each([
  ['nothing of its own', {}, undefined, undefined],
  [
    'a network within the machine',
    { docker0: on('172.17.0.1'), Ethernet: on('192.168.1.9') },
    '192.168.1.9',
    'ethernet',
  ],
  ['an address that nobody gave', { Ethernet: on('169.254.3.4'), 'Wi-Fi': on('10.0.0.7') }, '10.0.0.7', 'wifi'],
  ['two alike', { a: on('10.0.0.8'), b: on('10.0.0.7') }, '10.0.0.7', 'ethernet'],
])('takes the network of the shop, and not %s', (_what, interfaces, ip, socketInterface) => {
  const found = findLanInterface({ ...loopback, ...interfaces });
  expect([found?.ip, found?.socketInterface]).toEqual([ip, socketInterface]);
});

import type { NetworkInterfaceInfo } from 'node:os';
import { networkInterfaces } from 'node:os';
import { ipv4ToUint32 } from '../../../src/core/platform/printerSearch/subnet';
import type { LanInterface } from '../../bridge/records';

const USUAL_MASK = '255.255.255.0';

/** How much a name or address speaks for the cable or radio by which this machine hangs on the shop's network. */
const SIGNS: readonly [sign: (name: string, address: string) => boolean, worth: number][] = [
  // Given by the machine itself, because nobody else did.
  [(_name, address) => address.startsWith('169.254.'), -100],
  [(name) => /^(en0|en1|eth0|wlan0)$/i.test(name), 40],
  [(name) => /ethernet|wifi|wi-fi|wlan|eno|ens/i.test(name), 30],
  // Networks that exist only within this machine.
  [(name) => /docker|veth|br-|utun/i.test(name), -50],
];

const worthOf = (name: string, address: string): number =>
  SIGNS.reduce((sum, [sign, worth]) => (sign(name, address) ? sum + worth : sum), 0);

type Interfaces = NodeJS.Dict<Pick<NetworkInterfaceInfo, 'address' | 'netmask' | 'family' | 'internal'>[]>;

/** Where the shop's printers are most likely to be found. */
export function findLanInterface(interfaces: Interfaces = networkInterfaces()): LanInterface | null {
  const candidates = Object.entries(interfaces).flatMap(([name, entries = []]) =>
    entries
      .filter(({ family, internal, address }) => family === 'IPv4' && !internal && ipv4ToUint32(address) !== null)
      .map(({ address, netmask }) => ({ name, address, netmask, worth: worthOf(name, address) })),
  );
  const [best] = candidates.toSorted((a, b) => b.worth - a.worth || (a.address < b.address ? -1 : 1));
  if (!best) return null;
  return {
    ip: best.address,
    subnetMask: best.netmask || USUAL_MASK,
    socketInterface: /wi|wlan/i.test(best.name) ? 'wifi' : 'ethernet',
  };
}

/** "127.0.0.9/255.255.255.240": a network of made-up printers, for a machine that has no real ones near it. */
export function madeUpNetwork(text: string): LanInterface {
  const [ip = '', subnetMask = USUAL_MASK] = text.split('/');
  return { ip, subnetMask, socketInterface: 'ethernet' };
}

const IPV4_REGEX = /^(\d{1,3})\.(\d{1,3})\.(\d{1,3})\.(\d{1,3})$/;
const USUAL_MASK = 0xff_ff_ff_00;
const BITS = 32;

/** Null for what is no address. */
export function ipv4ToUint32(text: string): number | null {
  const parts = IPV4_REGEX.exec(text.trim())?.slice(1).map(Number);
  if (!parts || parts.some((part) => part > 255)) return null;
  return parts.reduce((value, part) => value * 256 + part, 0);
}

export const ipv4Uint32ToString = (value: number): string =>
  [24, 16, 8, 0].map((shift) => (value >>> shift) & 255).join('.');

export interface Subnet {
  network: number;
  broadcast: number;
  hostBits: number;
  /** How many bits of an address say which network it belongs to. */
  popcount: number;
}

export function getNetworkAndBroadcast(ip: number, mask: string | null | undefined): Subnet {
  const bits = ipv4ToUint32(mask ?? '') ?? USUAL_MASK;
  const popcount = bits.toString(2).replaceAll('0', '').length;
  return {
    network: (ip & bits) >>> 0,
    broadcast: (ip | ~bits) >>> 0,
    hostBits: BITS - popcount,
    popcount,
  };
}

const addresses = (first: number, count: number): string[] =>
  Array.from({ length: count }, (_, at) => ipv4Uint32ToString(first + at));

/** The neighbours whose addresses begin with the same three numbers. */
const enumerateSlash24Around = (ip: number, maxHosts: number): string[] =>
  addresses(((ip & USUAL_MASK) >>> 0) + 1, Math.min(254, maxHosts));

/** Every address of the device's network; of a large one only the nearest, or the search would take hours. */
export function enumerateScanTargets(ip: string, mask: string | null | undefined, maxHosts: number): string[] {
  const own = ipv4ToUint32(ip);
  if (own === null) return [];
  const { network, hostBits } = getNetworkAndBroadcast(own, mask);
  const count = 2 ** hostBits - 2;
  return hostBits < BITS && count > 0 && count <= maxHosts
    ? addresses(network + 1, count)
    : enumerateSlash24Around(own, maxHosts);
}

/** What a device's record says of its serial line; the page and the host read it the same way. */
interface SerialDevice {
  baud?: number | null;
  data?: number | null;
  parity?: string | null;
  stop?: number | null;
}

export interface SerialSettings {
  baudRate: number;
  dataBits: number;
  parity: 'none' | 'even' | 'odd';
  stopBits: number;
}

export function normalizeParity(parity: string | null | undefined): SerialSettings['parity'] {
  const given = (parity ?? '').trim().toLowerCase();
  if (given === 'e' || given === 'even') return 'even';
  return given === 'o' || given === 'odd' ? 'odd' : 'none';
}

/** With what is usual where the record says nothing. */
export const serialSettingsOf = ({ baud, data, parity, stop }: SerialDevice): SerialSettings => ({
  baudRate: baud || 9600,
  dataBits: data || 8,
  parity: normalizeParity(parity),
  stopBits: stop || 1,
});

/** "9600/8/none/1": two devices with the same can share a line. */
export function serialSignatureOf(device: SerialDevice): string {
  const { baudRate, dataBits, parity, stopBits } = serialSettingsOf(device);
  return [baudRate, dataBits, parity, stopBits].join('/');
}

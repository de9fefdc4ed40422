import type { RootState } from '@/core/store/state';
import { deviceFacts } from '@/features/devices/facts';
import { selectDevices } from '@/features/devices/selectors';
import type { Device } from '@/features/devices/types';

/** The terminal on the network: its printer, added alone, is the same machine. */
export const getIngenicoTerminal = (state: RootState): Device | undefined =>
  selectDevices(state).find(({ deviceId }) => deviceFacts(deviceId)?.terminal === 'ingenico');

/** The same, once it has an address; else the error says what is missing. */
export function reachableTerminal(state: RootState): Device {
  const terminal = getIngenicoTerminal(state);
  if (!terminal) throw new Error('Terminal was not found!');
  if (!terminal.ip || !terminal.tcpport) throw new Error('labels.settings.invalidIp');
  return terminal;
}

import { useEffect } from 'react';
import { useLatest } from '@/components/hooks/useLatest';
import { useSelector } from '@/core/store/hooks';
import { selectDevices } from '../selectors';
import { distanceReaderSignature, findDistanceReaderDevice, subscribeToDistanceReader } from './distanceReader';

/** Calls back with the number of each card that is held to the reader, as long as the component is on screen. */
export function useDistanceReaderCardRead(onCard: (card: string) => void): void {
  const latest = useLatest(onCard);
  const device = useSelector((state) => findDistanceReaderDevice(selectDevices(state)));
  const signature = device && distanceReaderSignature(device);
  // biome-ignore lint/correctness/useExhaustiveDependencies: another alias is no other reader
  useEffect(
    () => (device ? subscribeToDistanceReader(device, (card) => latest.current(card)) : undefined),
    [signature, latest],
  );
}

/*
 * Turns the POS and printers in the store into options for the two lists of a printer at another
 * POS. selectOtherPos gives the places, by the port of the printer being set up; printersThere
 * gives the printers of one place. Values are strings, so callers convert them as they need.
 */
import { createSelector } from 'reselect';
import { DevicePort } from '@/core/constants/enums';
import type { RootState } from '@/core/store/state';
import { sortBy } from '@/core/utils/lists';
import { selectCashpointId } from '@/features/cashpoint/selectors';
import { deviceFacts } from '@/features/devices/facts';
import { getTitleKey } from '@/features/devices/rules/titles';
import { selectCashpointLabels } from '../selectors';

interface Option {
  value: string;
  label: string;
}

type Place = RootState['cashpoint']['vx4000Cashpoints'][number];

const older = (state: RootState): readonly Place[] => state.cashpoint.vx4000Cashpoints;
const newer = (state: RootState): readonly Place[] => state.cashpoint.cashPoints;

/** The other POS that have printers. Only the older ones print for this one through their drivers. */
const posOptions = (areAll: boolean) =>
  createSelector(
    older,
    newer,
    selectCashpointLabels,
    (state: RootState) => state.cashpoint.vx4000Printers,
    selectCashpointId,
    (olderPlaces, newerPlaces, labels, printers, ownId): Option[] => {
      const places = areAll ? sortBy([...olderPlaces, ...newerPlaces], 'cashpointName') : olderPlaces;
      // A POS in both lists counts once. With older 3 and 4, newer 4 and 5, and 5 as the own id, 3
      // and 4 remain, of which those without printers fall out next.
      const ids = new Set(places.map(({ cashpointId }) => cashpointId));
      ids.delete(ownId ?? 0);
      return [...ids]
        .filter((id) => printers[id]?.length)
        .map((id) => ({ value: String(id), label: labels.get(id) ?? String(id) }));
    },
  );

/**
 * Made once each, so that both keep their own memoized result; a selector made per call would
 * return a new array every time and cause needless renders.
 */
const selectAllPos = posOptions(true);
const selectOlderPos = posOptions(false);

export const selectOtherPos = (state: RootState, port: string | undefined): Option[] =>
  port === DevicePort.DRV ? selectOlderPos(state) : selectAllPos(state);

/** What can be printed on there, by the number under which another POS asks for it. */
export const printersThere = (
  printers: RootState['cashpoint']['vx4000Printers'],
  pos: number | null | undefined,
  translate: (key: ReturnType<typeof getTitleKey>) => string,
): Option[] =>
  (printers[pos ?? 0] ?? []).flatMap(({ deviceId, port }) => {
    // Printers without a notation are left out, since there is no number to ask for them by. The
    // check is against undefined, so a notation of 0 would stay.
    const notation = deviceFacts(deviceId)?.notation;
    if (notation === undefined) return [];
    return { value: String(notation), label: `${translate(getTitleKey(deviceId))} (${port ?? ''})` };
  });

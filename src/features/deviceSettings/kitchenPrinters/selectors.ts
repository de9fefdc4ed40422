import { createSelector } from 'reselect';
import type { RootState } from '@/core/store/state';
import { sortBy } from '@/core/utils/lists';
import { selectCashpointId } from '@/features/cashpoint/selectors';
import { setting } from '@/features/config/settings';
import type { KitchenPrinterNet } from '@/features/config/types';
import { CARD_TERMINAL_PRINTERS, PRINTERS } from '@/features/devices/rules/modelLists';
import { getTitleKey } from '@/features/devices/rules/titles';
import { selectDevices } from '@/features/devices/selectors';
import { translate } from '@/translations/translate';
import { selectCashpointLabels } from '../selectors';

export interface Option {
  value: number;
  label: string;
}

/** What prints the orders of a kitchen, and may be another printer tomorrow. */
export const selectRedirectablePrinters = createSelector(
  (state: RootState) => state.config.printersConfig,
  selectCashpointId,
  (printers, cashpointId) =>
    printers.filter(({ fromCashPointId, redirectable }) => redirectable && fromCashPointId === cashpointId),
);

export const selectMayRedirect = (state: RootState): boolean =>
  setting(state, 'allowPrinterRedirection') && selectRedirectablePrinters(state).length > 0;

interface NamedPrinter {
  deviceId: number;
  alias?: string | null;
}

const nameOf = ({ deviceId, alias }: NamedPrinter): string => alias || translate(getTitleKey(deviceId));
const optionOf = (printer: NamedPrinter): Option => ({ value: printer.deviceId, label: nameOf(printer) });

/** The printers of each POS. The back office may not know those of this one yet. */
export const selectPrinterOptions = createSelector(
  (state: RootState) => state.cashpoint.vx4000Printers,
  selectDevices,
  selectCashpointId,
  // The names are in the language on the screen.
  (state: RootState) => state.translations.currentLanguage,
  (printers, devices, cashpointId = 0): ReadonlyMap<number, Option[]> => {
    const options = new Map(Object.entries(printers).map(([id, list]) => [Number(id), list.map(optionOf)]));
    const own = options.get(cashpointId) ?? [];
    const missing = devices.filter(
      ({ deviceId }) => PRINTERS.includes(deviceId) && !own.some(({ value }) => value === deviceId),
    );
    return options.set(cashpointId, [...own, ...missing.map(optionOf)]);
  },
);

/** Every POS that has something to print on. */
export const selectPosOptions = createSelector(selectCashpointLabels, selectPrinterOptions, (labels, printers) =>
  sortBy(
    [...labels].flatMap(([value, label]) => (printers.get(value)?.length ? { value, label } : [])),
    'value',
  ),
);

/** What can be chosen for a kitchen at that POS; where nobody knows its printers, the one that it has now. */
export function printersAt(
  pos: number,
  { toCashPointId, deviceId }: KitchenPrinterNet,
  options: ReadonlyMap<number, Option[]>,
): readonly Option[] {
  return options.get(pos) ?? (pos === toCashPointId && deviceId ? [optionOf({ deviceId })] : []);
}

/** The printer that a kitchen has now, also when it was taken off the list of that POS since. */
export const printerNow = (
  { toCashPointId, deviceId }: KitchenPrinterNet,
  options: ReadonlyMap<number, Option[]>,
): Option => {
  const model = deviceId ?? 0;
  return options.get(toCashPointId)?.find(({ value }) => value === model) ?? optionOf({ deviceId: model });
};

export interface Redirection {
  kitchen: KitchenPrinterNet;
  printer: string;
}

/** Where the orders of each kitchen come out, as far as that can be said. */
export const selectRedirections = (state: RootState): Redirection[] =>
  selectRedirectablePrinters(state).flatMap((kitchen) => {
    const there = state.cashpoint.vx4000Printers[kitchen.toCashPointId] ?? [];
    const terminal = kitchen.printerId === 0 && there.find(({ deviceId }) => CARD_TERMINAL_PRINTERS.includes(deviceId));
    const printer = terminal || there.find(({ deviceId }) => deviceId === kitchen.deviceId);
    if (!printer) return [];
    const isHere = kitchen.toCashPointId === selectCashpointId(state);
    const pos = isHere ? undefined : selectCashpointLabels(state).get(kitchen.toCashPointId);
    return { kitchen, printer: pos ? `${nameOf(printer)}, ${pos}` : nameOf(printer) };
  });

import type { KitchenPrinterNet } from '@/features/config/types';

const RECEIPT_PRINTER_NUMBER = 0;

/**
 * The kitchen printers that come out on each model of this cashpoint's printers. The receipt printer's number stands for
 * the one in a card terminal, too, where there is one.
 */
export function getKitchenLocationsByDeviceId(
  kitchenPrinters: readonly KitchenPrinterNet[],
  cashpointId: number | undefined,
  terminalPrinter: number | null = null,
): ReadonlyMap<number, readonly string[]> {
  const locations = new Map<number, string[]>();
  if (cashpointId === undefined) return locations;
  for (const { kitchenPrinterName, fromCashPointId, toCashPointId, printerId, deviceId } of kitchenPrinters) {
    const name = kitchenPrinterName?.trim();
    const comesOutHere = toCashPointId === cashpointId || printerId == null;
    const model = printerId === RECEIPT_PRINTER_NUMBER && terminalPrinter ? terminalPrinter : deviceId;
    if (!name || fromCashPointId !== cashpointId || !comesOutHere || model == null) continue;
    const known = locations.get(model) ?? [];
    if (!known.includes(name)) locations.set(model, [...known, name]);
  }
  return locations;
}

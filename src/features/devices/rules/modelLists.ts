import { platformName } from '@/core/platform/platform';
import type { DeviceFacts } from '../facts';
import { deviceModels } from '../facts';
import { HardwareType } from './hardwareTypes';

/** Which models belong together, and which of them a till of that platform can use. */
export function modelLists(platform: typeof platformName) {
  const those = (belongs: (facts: DeviceFacts) => unknown): readonly number[] =>
    deviceModels
      .filter((facts) => belongs(facts) && (facts.platforms?.includes(platform) ?? true))
      .map(({ model }) => model);
  return {
    SCANNERS: those(({ type }) => type === HardwareType.Scanner),
    MAGNET_CARD_READERS: those(({ type }) => type === HardwareType.MagnetCardReader),
    DISTANCE_READERS: those(({ type }) => type === HardwareType.DistanceReader),
    /** Built into a card terminal, or driven by one. */
    CARD_TERMINAL_PRINTERS: those(({ type, terminal }) => type === HardwareType.Printer && terminal),
    PRINTERS: those(({ type }) => type === HardwareType.Printer),
    RECEIPT_PRINTERS: those(({ type, prints }) => type === HardwareType.Printer && prints !== 'orders'),
    SCALES: those(({ type }) => type === HardwareType.Scale),
    CASH_DRAWERS: those(({ type }) => type === HardwareType.CashDrawer),
    PAYMENT_TERMINALS: those(({ type }) => type === HardwareType.PaymentTerminal),
    /** Payment terminals that read identity cards as well. */
    ID_CARD_READERS: those(({ readsIdCards }) => readsIdCards),
    DEDICATED_ID_CARD_READERS: those(({ type }) => type === HardwareType.IdCardReader),
    /** All that this till can use. */
    SUPPORTED_DEVICES: those(({ isOutdated }) => !isOutdated),
  };
}

export const {
  SCANNERS,
  MAGNET_CARD_READERS,
  DISTANCE_READERS,
  CARD_TERMINAL_PRINTERS,
  PRINTERS,
  RECEIPT_PRINTERS,
  SCALES,
  CASH_DRAWERS,
  PAYMENT_TERMINALS,
  ID_CARD_READERS,
  DEDICATED_ID_CARD_READERS,
  SUPPORTED_DEVICES,
} = modelLists(platformName);

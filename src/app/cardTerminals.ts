import { INGENICO_CARD_PAYMENT_TERMINAL } from '@/features/devices/rules/models';
import type { CardTerminal } from '@/features/terminals/cardTerminal';
import { ecrTerminal } from '@/features/terminals/ecr/ecrTerminal';

/** Who speaks with which card terminal, by the device's model. */
export const cardTerminals: Readonly<Partial<Record<number, CardTerminal>>> = {
  [INGENICO_CARD_PAYMENT_TERMINAL]: ecrTerminal,
};

import type { CardTerminal } from '@/features/terminals/cardTerminal';

/** Who speaks with which card terminal, by the device's model. */
export const cardTerminals: Readonly<Partial<Record<number, CardTerminal>>> = {};

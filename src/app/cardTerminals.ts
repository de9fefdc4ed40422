import { ADYEN_PAYMENT, INGENICO_CARD_PAYMENT_TERMINAL, PAYNT_PAX_LOCAL_LINK } from '@/features/devices/rules/models';
import type { CardTerminal } from '@/features/terminals/cardTerminal';
import { cloudTerminal } from '@/features/terminals/cloud/cloudTerminal';
import { ecrTerminal } from '@/features/terminals/ecr/ecrTerminal';
import { localLinkTerminal } from '@/features/terminals/localLink/localLinkTerminal';

/** Who speaks with which card terminal, by the device's model. */
export const cardTerminals: Readonly<Partial<Record<number, CardTerminal>>> = {
  [INGENICO_CARD_PAYMENT_TERMINAL]: ecrTerminal,
  [ADYEN_PAYMENT]: cloudTerminal,
  [PAYNT_PAX_LOCAL_LINK]: localLinkTerminal,
};

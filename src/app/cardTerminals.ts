import {
  ADYEN_NYC1_CARD_READER,
  ADYEN_PAYMENT,
  ADYEN_TAP_TO_PAY,
  INGENICO_CARD_PAYMENT_TERMINAL,
  PAYNT_PAX_LOCAL_LINK,
  ZIINA_TAP_TO_PAY,
} from '@/features/devices/rules/models';
import type { CardTerminal } from '@/features/terminals/cardTerminal';
import { cloudTerminal } from '@/features/terminals/cloud/cloudTerminal';
import { ecrTerminal } from '@/features/terminals/ecr/ecrTerminal';
import { localLinkTerminal } from '@/features/terminals/localLink/localLinkTerminal';
import {
  AdyenCardReaderTerminal,
  AdyenTapToPayTerminal,
  ZiinaTapToPayTerminal,
} from '@/features/terminals/sdk/terminals';

/** Who speaks with which card terminal, by the device's model. */
export const cardTerminals: Readonly<Partial<Record<number, CardTerminal>>> = {
  [INGENICO_CARD_PAYMENT_TERMINAL]: ecrTerminal,
  [ADYEN_PAYMENT]: cloudTerminal,
  [PAYNT_PAX_LOCAL_LINK]: localLinkTerminal,
  [ZIINA_TAP_TO_PAY]: ZiinaTapToPayTerminal,
  [ADYEN_TAP_TO_PAY]: AdyenTapToPayTerminal,
  [ADYEN_NYC1_CARD_READER]: AdyenCardReaderTerminal,
};

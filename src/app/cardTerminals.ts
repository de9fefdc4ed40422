import {
  ADYEN_NYC1_CARD_READER,
  ADYEN_PAYMENT,
  ADYEN_TAP_TO_PAY,
  ASHBURN_CARD_PAYMENT_TERMINAL,
  INGENICO_CARD_PAYMENT_TERMINAL,
  INGENICO_DX8000_PAYMENT,
  PAYNT_PAX_LOCAL_LINK,
  TOPWISE_PAYMENT,
  ZIINA_TAP_TO_PAY,
} from '@/features/devices/rules/models';
import { ashburnTerminal } from '@/features/terminals/ashburn/ashburnTerminal';
import type { CardTerminal } from '@/features/terminals/cardTerminal';
import { cloudTerminal } from '@/features/terminals/cloud/cloudTerminal';
import { ecrTerminal } from '@/features/terminals/ecr/ecrTerminal';
import { localLinkTerminal } from '@/features/terminals/localLink/localLinkTerminal';
import { netsTerminal } from '@/features/terminals/nets/netsTerminal';
import {
  AdyenCardReaderTerminal,
  AdyenTapToPayTerminal,
  ZiinaTapToPayTerminal,
} from '@/features/terminals/sdk/terminals';
import { voicecomTerminal } from '@/features/terminals/voicecom/voicecomTerminal';

/** Who speaks with which card terminal, by the device's model. */
export const cardTerminals: Readonly<Partial<Record<number, CardTerminal>>> = {
  [INGENICO_CARD_PAYMENT_TERMINAL]: ecrTerminal,
  [ASHBURN_CARD_PAYMENT_TERMINAL]: ashburnTerminal,
  [TOPWISE_PAYMENT]: netsTerminal,
  [INGENICO_DX8000_PAYMENT]: voicecomTerminal,
  [ADYEN_PAYMENT]: cloudTerminal,
  [PAYNT_PAX_LOCAL_LINK]: localLinkTerminal,
  [ZIINA_TAP_TO_PAY]: ZiinaTapToPayTerminal,
  [ADYEN_TAP_TO_PAY]: AdyenTapToPayTerminal,
  [ADYEN_NYC1_CARD_READER]: AdyenCardReaderTerminal,
};

import { ModuleId } from '@/core/constants/moduleIds';
import { laterCode } from '@/core/utils/laterCode';
import { cardOfInvoice } from '@/features/clients/rules/client';
import { isModuleActive } from '@/features/config/selectors';
import { selectInvoice } from '@/features/invoice/selectors';
import { selectIsCharging } from '@/features/payment/selectors';
import { builtInType } from '@/features/paymentTypes/rules/builtInType';
import type { WayOfPaying } from '@/features/paymentTypes/waysOfPaying';
import { i18n } from '@/translations/translate';

const BonusPointsModal = laterCode(async () => (await import('./BonusPointsModal')).BonusPointsModal);

/** The back office has no such payment: the number only puts the button right after bonus money. */
const POINTS = 10.5;

/** Points take rows off the bill, so no money is booked for them. */
export const bonusPoints: WayOfPaying = {
  typeId: () => POINTS,
  ownEntry: (state, invoiceNo) => {
    const invoice = selectInvoice(state, invoiceNo);
    const card = invoice?.clientCardId && cardOfInvoice(state.clientCards.selectedClient, invoice);
    if (!card || !isModuleActive(state, ModuleId.digitalStampCard)) return null;
    return builtInType(POINTS, i18n.t('labels.payment.bonusPoints'));
  },
  rests: selectIsCharging,
  question: () => BonusPointsModal,
};

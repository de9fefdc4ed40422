import type { OpenQuestion } from '@/core/outbox/openQuestions';
import { unsettledEnds } from '@/features/billing/ended/operations/lookAtEnded';
import { unreadClients } from '@/features/crm/operations/clientPrices';
import { returnsWithoutAnswer } from '@/features/gifto/operations/openReturns';
import { chargesOfEndedBills } from '@/features/gifto/operations/settleCharges';
import { unansweredAcceptances } from '@/features/orderDesk/operations/acceptOrder';
import { unknownOrders } from '@/features/orderDesk/operations/unknownOrders';
import { unansweredSignatures } from '@/features/payment/closing/signBill';
import { roomsOfEndedBills } from '@/features/roomCharges/operations/lateCharges';
import { unansweredVisit } from '@/features/serviceCards/operations/registerVisit';

/** What the till looks after by itself until the back office can say how it stands. */
export const openQuestions: readonly OpenQuestion[] = [
  unsettledEnds,
  chargesOfEndedBills,
  returnsWithoutAnswer,
  roomsOfEndedBills,
  unansweredVisit,
  unansweredAcceptances,
  unknownOrders,
  unreadClients,
  unansweredSignatures,
];

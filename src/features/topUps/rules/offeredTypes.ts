import type { IconName } from '@/components/icons/glyphs';
import { PaymentTypeId } from '@/core/constants/enums';
import type { RootState } from '@/core/store/state';
import { tapToPayDevice } from '@/features/cardPayments/cardDevice';
import { getCardPaymentDevice, isAdyenCardReaderDeviceAvailable } from '@/features/devices/rules/paymentDevices';
import { selectDevices } from '@/features/devices/selectors';
import type { Device } from '@/features/devices/types';
import { selectPayment } from '@/features/payment/selectors';
import { paymentFacts } from '@/features/paymentTypes/facts';
import { getAvailablePaymentTypes } from '@/features/paymentTypes/rules/availability';
import { paymentTypeName } from '@/features/paymentTypes/rules/paymentTypeName';
import { cardTerminal } from '@/features/terminals/cardTerminal';
import { selectRights } from '@/features/waiter/selectors';
import { translate } from '@/translations/translate';

const { cash, emv, fakeEmv, customPayment, tapToPay } = PaymentTypeId;
const FIRST_OWN_TYPE = 100;
const TAKEN: readonly number[] = [cash, emv, fakeEmv, customPayment];

/** A way to pay for money on a client's card. */
export interface TopUpWay {
  key: string;
  paymentTypeId: number;
  name: string;
  icon: IconName;
  rests: boolean;
  /** It takes the money. */
  device?: Device;
}

const ICONS: Partial<Record<number, IconName>> = { [cash]: 'cash', [emv]: 'credit-card', [fakeEmv]: 'credit-card' };

const isMissing = (state: RootState, paymentTypeId: number): boolean => {
  const { right } = paymentFacts(paymentTypeId);
  return !!right && selectRights(state)[right] === false;
};

/** Cards that are held to the device itself, where it can read them. */
function tapToPayWay(state: RootState): TopUpWay[] {
  const device = tapToPayDevice(state);
  if (!device || !cardTerminal(device.deviceId)) return [];
  const rests = !state.offline.online || isMissing(state, tapToPay);
  const name = translate('labels.payment.tapToPay');
  return [{ key: 'tapToPay', paymentTypeId: emv, name, icon: 'contactless-payment', rests, device }];
}

/** Other companies' gift cards and the guest's own phone need a bill. */
export function topUpWays(state: RootState): TopUpWay[] {
  const { paymentTypes, availablePaymentTypes, everyPayConfig } = selectPayment(state);
  const without = [state.gifto.paymentTypeId, everyPayConfig.isActive ? everyPayConfig.paymentTypeId : null];
  const devices = selectDevices(state);
  const terminal = getCardPaymentDevice(devices);
  const isReaderOffline = isAdyenCardReaderDeviceAvailable(devices) && !state.offline.online;
  const offered = getAvailablePaymentTypes(paymentTypes, availablePaymentTypes).filter(
    ({ paymentTypeId: id }) => !without.includes(id) && (TAKEN.includes(id) || id >= FIRST_OWN_TYPE),
  );
  const ways = offered.map(({ paymentTypeId }): TopUpWay => {
    const isOnTerminal = paymentTypeId === emv;
    const hasNoTerminal = isOnTerminal && (!terminal || !cardTerminal(terminal.deviceId) || isReaderOffline);
    return {
      key: `${paymentTypeId}`,
      paymentTypeId,
      name: paymentTypeName(paymentTypeId, paymentTypes) ?? '',
      icon: ICONS[paymentTypeId] ?? 'credit-card-multiple',
      rests: hasNoTerminal || isMissing(state, paymentTypeId),
      ...(isOnTerminal && terminal ? { device: terminal } : {}),
    };
  });
  return [...tapToPayWay(state), ...ways];
}

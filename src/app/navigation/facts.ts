import type { RootState } from '@/core/store/state';
import { tapToPayDevice } from '@/features/cardPayments/cardDevice';
import { isCardPaymentDeviceAvailable } from '@/features/devices/rules/paymentDevices';
import { selectDevices } from '@/features/devices/selectors';

/** What the menu will ask of features that are still to be built. Their entries don't show before that. */
interface ComingFacts {
  hasCardTerminal: (state: RootState) => boolean;
}

export const facts: Partial<ComingFacts> = {
  hasCardTerminal: (state) => isCardPaymentDeviceAvailable(selectDevices(state)) || tapToPayDevice(state) !== undefined,
};

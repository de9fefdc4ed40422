import { PaymentTypeId } from '@/core/constants/enums';
import type { RootState } from '@/core/store/state';
import {
  getCardPaymentDevice,
  getPaymentTerminalDevice,
  getTapToPayDevice,
} from '@/features/devices/rules/paymentDevices';
import { selectDevices } from '@/features/devices/selectors';
import type { Device } from '@/features/devices/types';
import type { InvoicePayment } from '@/features/invoice/types';
import { isAdyenSDKPlatformSupported } from '@/features/terminals/sdk/support';

/** Cards are held to this device itself, where the company may do that. */
export const tapToPayDevice = (state: RootState): Device | undefined =>
  isAdyenSDKPlatformSupported()
    ? getTapToPayDevice(selectDevices(state), !!state.config.adyenConfig?.enableTapToPay)
    : undefined;

/** The terminal that took it, and can give it back. */
export const takerOf = (state: RootState, { paymentDevice }: InvoicePayment): Device | undefined =>
  getPaymentTerminalDevice(selectDevices(state), paymentDevice);

/** On which terminal payments of that type are taken. */
export const cardDeviceFor = (state: RootState, paymentTypeId: number): Device | undefined =>
  paymentTypeId === PaymentTypeId.tapToPay ? tapToPayDevice(state) : getCardPaymentDevice(selectDevices(state));

import type { NativeModule, NativeModules } from '@/core/platform/nativeModules';
import { nativeModule } from '@/core/platform/nativeModules';
import { translate } from '@/translations/translate';
import type { TerminalAnswer } from './cardTerminal';
import { refused } from './cardTerminal';

/** The payment software covers the till while it works, and one of these may never come back. */
export const LONGEST_ON_DEVICE = 3 * 60_000;

/** A paper of the till's own on such a terminal, which may have to wake its printer first. */
export const LONGEST_PAPER = 30_000;

/** The payment software beside the till. Throws the reason, for the user, on devices without it. */
export function paymentSoftware<Name extends keyof NativeModules>(
  name: Name,
): NativeModule<NativeModules[Name]> & { operations: NativeModules[Name] } {
  const module = nativeModule(name);
  if (!module) throw new Error(translate('labels.hardware.terminalNotAvailable'));
  return module as NativeModule<NativeModules[Name]> & { operations: NativeModules[Name] };
}

/** The terminal's own code helps whoever is called about it. */
export const failedWith = (code: string | number): TerminalAnswer =>
  refused(translate('labels.terminalPayment.returnCodeMessage.transactionError', { code }));

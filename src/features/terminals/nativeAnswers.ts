import { messageOf } from '@/core/api/errors';
import type { NativeModule, NativeModules } from '@/core/platform/nativeModules';
import { nativeModule } from '@/core/platform/nativeModules';
import { precisionRound } from '@/core/utils/numbers';
import { translate } from '@/translations/translate';
import type { TerminalAnswer } from './cardTerminal';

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

export const toCents = (sum: number): number => precisionRound(sum * 100, 0);

export const refused = (why: string): TerminalAnswer => ({ outcome: 'refused', why });
export const unknown = (why: string): TerminalAnswer => ({ outcome: 'unknown', why });
export const refusedBy = (error: unknown): TerminalAnswer => refused(messageOf(error));

/** The terminal's own code helps whoever is called about it. */
export const failedWith = (code: string | number): TerminalAnswer =>
  refused(translate('labels.terminalPayment.returnCodeMessage.transactionError', { code }));

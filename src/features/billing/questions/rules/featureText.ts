import type { SettingValue } from '@/features/config/settings';

/** Whether the text may stand as the feature of a bill. A shop that insists on one may want more than a letter. */
export function isFeatureAcceptable(text: string, { isOn, minLength }: SettingValue<'featureMandatory'>): boolean {
  const { length } = text.trim();
  return !isOn || (length > 0 && length >= minLength);
}

const BOOKING_LENGTH = 6;

export const partsOfPass = (scanned: string): string[] => scanned.split(/\s+/);

/** The booking code ends the second part of a boarding pass. */
export const bookingOf = (scanned: string): string | undefined => partsOfPass(scanned)[1]?.slice(-BOOKING_LENGTH);

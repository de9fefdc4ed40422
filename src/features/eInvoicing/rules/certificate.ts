import dayjs from 'dayjs';
import utc from 'dayjs/plugin/utc';
import { ZatcaStatus as Onboarding } from '@/core/constants/enums';
import { DATE_FORMAT } from '@/core/constants/formats';
import type { ZatcaStatus } from '@/features/cashpoint/types';
import type { PlainTranslationKey } from '@/translations/key';

dayjs.extend(utc);

/** The back office writes the time of the world's clock, with or without saying so. */
export const hasExpired = ({ certExpirationUtc }: Pick<ZatcaStatus, 'certExpirationUtc'>): boolean =>
  !!certExpirationUtc && dayjs.utc(certExpirationUtc).isBefore(dayjs());

/** The tax office takes signed bills from this till. */
export const isSigningReady = (status: ZatcaStatus): boolean =>
  status.moduleActive && status.posOnboardingStatus === Onboarding.onboarded && !hasExpired(status);

export const isSigningBlocked = (status: ZatcaStatus): boolean => status.moduleActive && !isSigningReady(status);

export const certificateEnd = ({ certExpirationUtc }: ZatcaStatus): string =>
  certExpirationUtc ? dayjs.utc(certExpirationUtc).format(DATE_FORMAT) : '-';

export function statusTitle(status: ZatcaStatus): PlainTranslationKey | null {
  switch (status.posOnboardingStatus) {
    case Onboarding.notOnboarded:
      return 'labels.zatca.notOnboarded';
    case Onboarding.onboarded:
      return 'labels.zatca.onboarded';
    case Onboarding.expired:
      return 'labels.zatca.certExpired';
    default:
      return hasExpired(status) ? 'labels.zatca.certExpired' : null;
  }
}

import type { InvoicePayment } from '@/features/invoice/types';
import type { Hotel } from '../types';

/** The one that was picked, as long as it is there; else the first. */
export const resolveSelectedHotelId = (hotels: readonly Hotel[], picked: number | null): number | undefined =>
  hotels.find(({ hotelId }) => hotelId === picked)?.hotelId ?? hotels[0]?.hotelId;

/** What a hotel's own system has charged stands on the guest's account there. With a name on it, it was one. */
export const canRemoveHotelPayment = (
  { clientName }: Pick<InvoicePayment, 'clientName'>,
  isIntegrationActive: boolean,
): boolean => !isIntegrationActive && !clientName;

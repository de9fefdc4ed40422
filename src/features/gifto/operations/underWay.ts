import { perStore } from '@/core/store/holder';

interface UnderWay {
  /** The bill for which a card is being charged. */
  invoiceNo: number | null;
  /** The payment that is going back. */
  returning: number | null;
}

export const underWay = perStore((): UnderWay => ({ invoiceNo: null, returning: null }));

import { perStore } from '@/core/store/holder';

/** The bill for which a card is being charged. */
export const underWay = perStore((): { invoiceNo: number | null } => ({ invoiceNo: null }));

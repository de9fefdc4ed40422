import { communicate } from '@/core/api/communicate';
import type { GiftoBalance, GiftoCard, GiftoCharge } from './types';

const CHARGE_LIMIT = 45_000;
const USUAL_LIMIT = 30_000;

/** The diary of a failed request would hold the number of the card. */
const callOf = (path: string, data: object, timeout: number) =>
  ({ url: `Gifto/${path}`, method: 'post', data, options: { timeout }, disableLogging: true }) as const;

async function post<T>(path: string, data: object, timeout: number): Promise<T> {
  const answer = await communicate<T>(callOf(path, data, timeout));
  return answer.data.data;
}

export const checkGiftoBalance = (card: GiftoCard): Promise<GiftoBalance> => post('CheckBalance', card, USUAL_LIMIT);

interface Charge extends GiftoCard {
  invoiceNo: number;
  rowId: number;
  amount: number;
}

/** The same payment is never charged twice, however often it is asked for. */
export const redeemGifto = (charge: Charge): Promise<GiftoCharge> => post('Payment', charge, CHARGE_LIMIT);

interface Reversal {
  invoiceNo: number;
  rowId: number;
  giftoPaymentId: string;
  /** The bill is closed: it keeps its payment, and a credit invoice tells of the refund. */
  skipDbActions: boolean;
}

/** The same payment never goes back twice. There is nothing to answer: that it succeeds says that the money is back. */
export const reverseGifto = (reversal: Reversal): Promise<unknown> =>
  communicate({ ...callOf('Reversal', reversal, USUAL_LIMIT), isStatusEnough: true });

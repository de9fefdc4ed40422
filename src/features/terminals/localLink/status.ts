import { addPosLog } from '@/core/log/appLogger';
import { roundMoney } from '@/core/utils/numbers';
import { sleep } from '@/core/utils/time';
import { translate } from '@/translations/translate';
import type { TerminalAnswer } from '../cardTerminal';
import { refused } from '../cardTerminal';
import type { LinkAddress } from './link';
import { askLink } from './link';
import type { PayntReceipt } from './receipts';
import {
  aquirerResponseCodes,
  cardResponseCodes,
  merchantResponseCodes,
  transactionResponseCodes,
} from './responseCodes';

/** What the terminal tells of one of its payments. */
export interface PaymentStatus {
  /** Only once it is over. */
  id: string | number;
  /** How far it is, for the cashier. */
  statusDescription: string;
  transApproved: boolean;
  /** The money has gone back. */
  voided: boolean;
  transCancelled: boolean;
  transactionResponse: string;
  /** In cents. */
  totalAmount: number;
  authCode: string;
  uti: string;
  primaryAccountNumber: string;
  merchantReceipt: PayntReceipt;
  cardholderReceipt: PayntReceipt;
}

export type Status = Partial<PaymentStatus>;

const APPROVAL = '00';

/** Why the card wasn't charged; what its code means helps whoever is called about it. */
function reasonOf(code: string): string {
  const kinds = [
    { letter: 'A', codes: aquirerResponseCodes, text: 'responseIntegrationError' },
    { letter: 'T', codes: transactionResponseCodes, text: 'responseTransactionError' },
    { letter: 'M', codes: merchantResponseCodes, text: 'responseMerchantError' },
  ] as const;
  const kind = kinds.find(({ letter }) => code.startsWith(letter));
  const ofCard = cardResponseCodes.get(code);
  const detail = kind ? (kind.codes.get(code) ?? '') : (ofCard ?? 'Unknown error');
  const text = kind?.text ?? (ofCard ? 'responseCardError' : 'responseTransactionError');
  void addPosLog(`Transaction failed with response code ${code}. ${detail}`);
  const reason = translate(`labels.hardware.paynt.${text}`);
  return detail ? `${reason} (${detail})` : reason;
}

/** What a payment that is over has come to. A sale that was taken back on the terminal has paid nothing. */
export function resultOf(status: Status, asked: number): TerminalAnswer {
  const { transApproved, voided, transCancelled, transactionResponse: code, totalAmount } = status;
  if (voided || (transCancelled && !transApproved)) {
    return refused('labels.terminalPayment.returnCodeMessage.transactionCancelled');
  }
  if (transApproved) {
    return {
      outcome: 'approved',
      money: {
        // Where the terminal has nothing to say, it may say "null".
        saleAmount: typeof totalAmount === 'number' ? roundMoney(totalAmount / 100) : asked,
        tipAmount: 0,
        stan: status.authCode ?? '',
        card: status.primaryAccountNumber ?? '',
        terminalTransactionId: status.uti ?? '',
      },
      merchantPaper: status.merchantReceipt,
      customerPaper: status.cardholderReceipt,
    };
  }
  if (code && code !== APPROVAL) return refused(reasonOf(code));
  void addPosLog(`Transaction failed with unknown response code ${code ?? ''}`);
  return refused('labels.hardware.paynt.responseTransactionError');
}

/** Rejects when the question is lost. */
export async function readStatus(address: LinkAddress, uti: string): Promise<Status> {
  const query = { uti, tid: address.tid };
  const status = await askLink<PaymentStatus>(address, { method: 'GET', operation: 'transaction', query });
  void addPosLog(`Transaction status => ${JSON.stringify(status)}`, true);
  // A payment without it could neither go back nor be found again.
  return { ...status, uti: status.uti ?? uti };
}

/** The terminal itself gives up by then. */
export const TERMINAL_TIMEOUT = 90_000;
const PAUSE = 1000;

interface Following {
  uti: string;
  /** When it was begun. */
  since: number;
  isOver: (status: Status) => boolean;
  /** Hears each status; null for a question that was lost. True ends the waiting. */
  hear?: (status: Status | null) => boolean;
}

/** Asks every second until it is over, and once more when its time is up. Gives what was heard last, if anything. */
export async function followPayment(address: LinkAddress, following: Following): Promise<Status | null> {
  const { uti, since, isOver, hear } = following;
  for (;;) {
    const isLast = Date.now() - since >= TERMINAL_TIMEOUT;
    const status = await readStatus(address, uti).catch(() => null);
    if ((status && isOver(status)) || hear?.(status) || isLast) return status;
    await sleep(PAUSE);
  }
}

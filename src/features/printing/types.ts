import type { Device } from '@/features/devices/types';
import type { OutputList } from './layout/tokens';
import type { TakenOverPaper } from './otherPos/papers';

/** A printer to print on. For one at another cashpoint `deviceId` may be its printer's number there. */
export type PrintTarget = Device & { isKitchenReceipt?: boolean };

export interface PrintParams {
  /** Never as a picture, whatever the printer gets otherwise. */
  forceHex?: boolean;
  /** A failure drops it: a drawer that opens minutes later helps nobody. */
  noRetry?: boolean;
  /** How the user knows it, such as "Receipt 1000123"; without it a failure is only logged. */
  name?: string;
  /** The bill whose order the kitchen gets with it. Such a ticket is never thrown away: given up, it rests in line. */
  ofBill?: number;
  /** The kitchen that cooks it, wherever its orders come out by the time it is sent again. */
  ofKitchen?: number;
  /** Other bills to which some of that went by now: whoever cancels a dish there means this order. */
  alsoOf?: readonly number[];
  /** It takes back, or calls for, some of what earlier tickets of the bill have ordered, and means nothing without them. */
  takesBack?: boolean;
  /** Ordered at another till: what already waits here to take some of it back goes behind it. */
  fromOtherPos?: boolean;
}

/** One receipt, ticket or drawer pulse on its way to a printer. */
export interface PrintJob {
  receipt: Readonly<OutputList>;
  device: PrintTarget;
  params: PrintParams;
  /** Failed attempts so far. */
  retryCount: number;
  /** Given up until somebody sends it again. */
  rests?: boolean;
}

export interface PrintersState {
  error: string;
  /** Something is being printed. */
  printing: boolean;
  jobs: readonly PrintJob[];
  lastPrintTime: string | null;
  /** Until when each printer is waited for at the longest, by its key. */
  busyPrinters: Readonly<Record<string, string>>;
  /** The keys of printers that were printing when the till died: somebody may have that paper in hand. */
  interrupted?: readonly string[];
  /** So long orders of other tills may be on their way here: what cancels them comes out behind them. */
  papersAwaitedUntil: number;
  /** The papers of other tills that came last: each may come again, and is printed once. */
  takenOver: readonly TakenOverPaper[];
}

/** How the back office wants a kind of paper to look: its tokens by their places. */
export interface ReceiptLayout {
  receiptType?: number;
  receiptRows: Readonly<Record<string, string>>;
}

/** The receipt that was printed last, or would have been. */
export interface LastReceipt {
  invoiceNo: number;
  time: string;
  price: string;
  terminalReceipt: string;
  receipt: Readonly<OutputList>;
}

export interface ReceiptsState {
  list: ReceiptLayout[];
  lastReceipt: LastReceipt | null;
}

declare module '@/core/store/actions' {
  interface Actions {
    'Printing/ADD_TO_PRINTER_QUEUE': {
      receipt: Readonly<OutputList>;
      device: PrintTarget;
      params: PrintParams;
      time: string;
    };
    /** `printer` names it for the log. */
    PRINT_START: { printer: string; device: PrintTarget; time: string; until: string };
    /** It is done with: printed, or impossible to print. */
    PRINT_DONE: { printer: string; receipt: Readonly<OutputList>; device: PrintTarget };
    PRINT_FAILED: { errorMsg: string; receipt: Readonly<OutputList>; device: PrintTarget; removeReceipt: boolean };
    /** On the printers as they are set up by now: somebody may have put that right. */
    'Printing/SEND_TICKETS_AGAIN': {
      tickets: readonly { ticket: PrintJob; receipt: Readonly<OutputList>; printer?: PrintTarget }[];
    };
    'Printing/FORGET_TICKETS': { tickets: readonly PrintJob[] };
    /** Rows of one bill stand on another now, maybe before the kitchen has their ticket. */
    'Printing/ORDER_WENT_ON': { from: number; to: number };
    /** `heading` begins each order that may lie in the kitchen already. */
    'Printing/GO_ON_AFTER_RESTART': { heading: Readonly<OutputList> };
    'Printing/AWAIT_PAPERS': { until: number };
    'Printing/TAKE_OVER': { paper: TakenOverPaper };
    /** A paper of the print queue goes to the back office, for a printer that hangs on another till. */
    PRINT_TO_OTHER_POS: Pick<PrintJob, 'receipt' | 'device'>;
    LOAD_RECEIPTS_SUCCESS: { data: ReceiptLayout[] };
    'Receipt/SAVE_RECEIPT_TO_HISTORY': { receipt: LastReceipt };
  }
}

declare module '@/core/store/state' {
  interface RootState {
    printers: PrintersState;
    receipts: ReceiptsState;
  }
}

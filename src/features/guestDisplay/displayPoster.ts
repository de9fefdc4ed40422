import type { Store } from '@/core/store/holder';
import { activeInvoice } from '@/features/invoice/activeInvoiceStore';
import { listen, MessageType, post } from './channel';
import { displayStateOf } from './displayState';

/** Milliseconds. What is sold takes several actions; one copy for all of them is enough. */
const QUIET_TIME = 100;

/** Keeps the guest's display up to date, from when it first asks. */
export class DisplayPoster {
  private isAsked = false;
  private timer: ReturnType<typeof setTimeout> | undefined;
  private readonly ends: (() => void)[];

  constructor(private readonly store: Pick<Store, 'getState' | 'subscribe'>) {
    this.ends = [
      listen(({ type }) => {
        if (type !== MessageType.REQUEST_STATE_SYNC) return;
        this.isAsked = true;
        this.showBill();
      }),
      store.subscribe(() => {
        if (!this.isAsked) return;
        clearTimeout(this.timer);
        // By then the screen has long shown it. To ask for a frame first would have the next press wait for the one after.
        this.timer = setTimeout(() => this.postState(), QUIET_TIME);
      }),
    ];
  }

  /** For when another bill is on the screen, or none. */
  showBill(): void {
    if (!this.isAsked) return;
    this.postState();
    const { openInvoiceNo } = activeInvoice();
    post({ type: MessageType.ROUTE_UPDATE, invoiceNo: openInvoiceNo === null ? null : `${openInvoiceNo}` });
  }

  stop(): void {
    clearTimeout(this.timer);
    for (const end of this.ends) end();
  }

  private postState(): void {
    const payload = displayStateOf(this.store.getState(), activeInvoice().openInvoiceNo);
    post({ type: MessageType.STATE_SYNC, payload });
  }
}

import { convertTransferClientToClient, resetClientCards } from '@/features/clients/actions';
import { requestTransferClient } from '@/features/clients/operations/readClients';
import { isInvoiceClient } from '@/features/clients/rules/invoiceClient';
import type { SelectedClient } from '@/features/clients/types';
import { addClientCardToInvoice } from '@/features/crm/operations/addClientCardToInvoice';
import { getClientCardById } from '@/features/crm/operations/findCard';
import { loadInvoiceClient } from '@/features/crm/operations/loadInvoiceClient';
import { removeClientCard } from '@/features/crm/operations/removeClientCard';
import type { Invoice } from '@/features/invoice/types';
import { companies, guests } from './catalogue';
import type { Dice } from './dice';
import type { Machine } from './machine';

type Whose = Pick<Invoice, 'clientCardId' | 'transferClientId'>;

const NOBODY: Whose = { clientCardId: null, transferClientId: null };

/** Who comes onto the bills of one till, and who is looked up there meanwhile. */
export class Clients {
  /** Whose the bill on the screen was when its client was last read. */
  private seen = NOBODY;

  constructor(
    private readonly machine: Machine,
    private readonly dice: Dice,
  ) {}

  private anybody(): SelectedClient | undefined {
    const { hasCompanies } = this.machine.world.mood;
    const company = hasCompanies && this.dice.happens(0.5) ? this.dice.pick(companies) : undefined;
    return company ? convertTransferClientToClient(company) : this.dice.pick(guests);
  }

  /** Puts a regular guest or a company on the bill, or takes them off. */
  change({ invoiceNo, clientCardId, transferClientId }: Invoice): void {
    const { dispatch } = this.machine.store;
    const client = this.anybody();
    if (clientCardId || transferClientId) {
      dispatch(removeClientCard({ invoiceNo }));
      return;
    }
    // What is refused was told, and changes nothing.
    if (client) dispatch(addClientCardToInvoice(client, { invoiceNo })).catch(() => {});
  }

  /** Somebody asks for the balance of their card, or for their company's number; they needn't be the bill's client. */
  lookUp(header: Invoice): void {
    const { clientCardId, transferClientId } = this.anybody() ?? NOBODY;
    if (clientCardId) this.machine.store.dispatch(getClientCardById(clientCardId, header)).catch(() => {});
    else if (transferClientId) requestTransferClient(transferClientId).catch(() => {});
  }

  /** What the page of a bill does as it opens, and whenever another client comes onto the bill. */
  read(header?: Invoice): void {
    const { dispatch } = this.machine.store;
    this.seen = header ?? NOBODY;
    dispatch(resetClientCards());
    if (header) void dispatch(loadInvoiceClient(header.invoiceNo));
  }

  /** Prices, payments and receipts must mean the bill's client, whoever else was looked up. */
  lookForStrangers(header: Invoice): void {
    const { selectedClient } = this.machine.store.getState().clientCards;
    const { clientCardId, transferClientId, invoiceNo } = header;
    if (clientCardId !== this.seen.clientCardId || transferClientId !== this.seen.transferClientId) {
      this.read(header);
      return;
    }
    if (!selectedClient || (!clientCardId && !transferClientId) || isInvoiceClient(selectedClient, header)) return;
    const who = selectedClient.clientCardId ?? `of company ${selectedClient.transferClientId}`;
    this.machine.complain(`takes guest ${who} for the client of bill ${invoiceNo}`);
  }
}

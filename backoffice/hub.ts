/** What the hub says: an event with an action word and the record, list or id that it is about. */
export interface HubMessage {
  event: 'invoice' | 'InvoiceRow' | 'product' | 'SharedOrder' | 'shift' | 'KDS' | 'Receipt';
  action: string;
  content: unknown;
}

export interface HubDelivery extends HubMessage {
  cashpointIds: number[];
}

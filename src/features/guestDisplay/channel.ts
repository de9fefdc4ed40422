import type { RootState } from '@/core/store/state';

export const CHANNEL_NAME = 'vx5-secondary-display';

export const MessageType = {
  REQUEST_STATE_SYNC: 'REQUEST_STATE_SYNC',
  STATE_SYNC: 'STATE_SYNC',
  ROUTE_UPDATE: 'ROUTE_UPDATE',
} as const;

/** What the guest's display knows of the till: parts of its slices, in their own shapes. */
export interface DisplayState {
  config: Pick<RootState['config'], 'salePricePrecision' | 'adData' | 'posConfigV2' | 'posConfig'>;
  products: Pick<RootState['products'], 'products'>;
  invoiceRows: Pick<RootState['invoiceRows'], 'list'>;
  invoices: Pick<RootState['invoices'], 'headers'>;
  session: Pick<RootState['session'], 'currentEveryPayQr'>;
  localConfig: { theme: Pick<RootState['localConfig']['theme'], 'variant'> };
  translations: Pick<RootState['translations'], 'currentLanguage'>;
  posPause: Pick<RootState['posPause'], 'self'>;
}

export type DisplayMessage =
  | { type: typeof MessageType.REQUEST_STATE_SYNC }
  | { type: typeof MessageType.STATE_SYNC; payload: DisplayState }
  | { type: typeof MessageType.ROUTE_UPDATE; invoiceNo: string | null };

let channel: BroadcastChannel | undefined;

/** Between the till's window and the guest's; nothing where the browser has none. */
export function getBroadcastChannel(): BroadcastChannel | undefined {
  if (typeof BroadcastChannel !== 'undefined') channel ??= new BroadcastChannel(CHANNEL_NAME);
  return channel;
}

export const post = (message: DisplayMessage): void => getBroadcastChannel()?.postMessage(message);

/** Gives the function that stops listening. */
export function listen(hear: (message: DisplayMessage) => void): () => void {
  const onMessage = ({ data }: MessageEvent<DisplayMessage>): void => hear(data);
  const heard = getBroadcastChannel();
  heard?.addEventListener('message', onMessage);
  return () => heard?.removeEventListener('message', onMessage);
}

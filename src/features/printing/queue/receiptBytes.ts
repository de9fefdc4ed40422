import type { RootState } from '@/core/store/state';
import { setting } from '@/features/config/settings';
import { applyCodePage } from '../escpos/applyCodePage';
import type { PrintJob } from '../types';

/** A paper as its printer takes it, in the printer's own code page. */
export const receiptBytes = (state: RootState, { receipt, device }: PrintJob): Uint8Array =>
  applyCodePage(receipt, device, setting(state, 'autoSendCodePage'));

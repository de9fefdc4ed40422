import { addPosLog } from '@/core/log/appLogger';
import type { ThunkAction } from '@/core/store/thunk';
import type { InvoiceRow } from '@/features/invoice/types';
import { byPlace } from '../layout/defaults/lines';
import { recordOfPairs } from '../layout/symbolBlocks';
import type { PrintedInvoice } from './invoiceInfo';
import { INVOICE_LAYOUT } from './layouts';
import { prepareReceipt } from './prepareReceipt';

/**
 * What a code on the screen tells of a bill. The definition names it: keys and values in turn, each pair's parts and the
 * pairs divided by a backslash and an "n".
 */
export const getInvoiceInfoByKeywordsSequence =
  (
    definition: string,
    invoice: PrintedInvoice,
    rows: readonly InvoiceRow[],
  ): ThunkAction<Promise<Record<string, string | null> | null>> =>
  async (dispatch) => {
    const tokens = definition.split('\\n');
    if (tokens.length % 2 !== 0) return null;
    try {
      const layout = { receiptType: INVOICE_LAYOUT, receiptRows: byPlace(tokens) };
      return recordOfPairs(tokens, await dispatch(prepareReceipt(invoice, rows, { layout })));
    } catch (error) {
      void addPosLog('Failed to create qrJSON.');
      console.error('No content for the code:', error);
      return null;
    }
  };

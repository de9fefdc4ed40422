/*
 * Prints discount codes apart from the bill that earned them. The layout is the block for codes
 * cut out of the shop's own receipt, or the default one when that receipt has none. The printer
 * then decides whether all codes go out as one job or each as its own. No codes, an empty receipt
 * or no printer ends it before anything is queued, the last two with an error in the log.
 */
import { addPosErrorLog, addPosLog } from '@/core/log/appLogger';
import type { RootState } from '@/core/store/state';
import type { ThunkAction } from '@/core/store/thunk';
import { selectDevices } from '@/features/devices/selectors';
import type { GeneratedDiscountCode } from '@/features/invoice/types';
import { translate } from '@/translations/translate';
import { addToPrinterQueue } from '../actions';
import { PLAIN } from '../layout/defaults/lines';
import { discountCodeReceiptLayout } from '../layout/defaults/slips';
import { ReceiptBuilder } from '../layout/ReceiptBuilder';
import { invoiceLayoutOf, tokensOf } from '../receipt/layouts';
import { loggedDevice } from '../rules/deviceTexts';
import { getPrinterWithDriverFromState, ingenicoPrintAllowed } from '../rules/printerChoice';
import { cutsOnlyAtEnd } from '../rules/widths';

/**
 * Compared with whole tokens, so they must match the braces that block() writes around the default
 * layout.
 */
const [BEGIN, END] = ['{discountCodeBlock}', '{/discountCodeBlock}'];

/** How the shop's own receipt shows codes, else the usual way; nothing when that receipt is empty. */
function codeLayoutOf(state: RootState): readonly string[] | null {
  const tokens = tokensOf(invoiceLayoutOf(state));
  if (tokens.length === 0) {
    void addPosErrorLog('Discount codes printing error: No receipt rows on print sequence');
    return null;
  }
  // A missing mark gives -1. Without an end, or with the end before the beginning, the second test
  // fails and the default is used.
  const [from, to] = [tokens.indexOf(BEGIN), tokens.indexOf(END)];
  // Both marks stay in the slice, as the builder needs them to know the block: from 3 to 7 it
  // takes five tokens.
  if (from >= 0 && to > from) return tokens.slice(from, to + 1);
  void addPosLog('Receipt layout was missing {discountCodeBlock}, using default layout');
  return discountCodeReceiptLayout;
}

function logNoPrinter(state: RootState): void {
  // The log gets the setting and the devices together, as either can be why no printer was chosen.
  const config = {
    EMV_USEINGENICOPRINT: ingenicoPrintAllowed(state),
    printers: selectDevices(state).map(loggedDevice),
  };
  const reason = 'printers not found or UseIngenicoPrint config is incorrect!';
  void addPosErrorLog(`Discount codes printing error: ${reason} Config: ${JSON.stringify(config, null, 1)}`);
}

/** Prints the codes that a bill has earned, on a paper of their own. */
export const printDiscountCodes =
  (codes: readonly GeneratedDiscountCode[]): ThunkAction =>
  (dispatch, getState) => {
    const state = getState();
    // With no codes the receipt isn't even looked at, so an empty one logs no error then.
    const layout = codes.length > 0 ? codeLayoutOf(state) : null;
    if (!layout) return;
    const choice = getPrinterWithDriverFromState(state);
    if (!choice) {
      logNoPrinter(state);
      return;
    }
    const { printer, driver } = choice;
    // The default block holds its cut inside. A printer that can cut only at the end gets a job
    // for each code: three codes make three jobs there, and a single job elsewhere.
    const papers = cutsOnlyAtEnd(state, printer) ? codes.map((code) => [code]) : [codes];
    for (const generatedDiscountCodes of papers) {
      // A block taken from the middle of a receipt has lost the fonts set before it, so PLAIN
      // gives it a known start.
      const receipt = new ReceiptBuilder([...PLAIN, ...layout], [], { generatedDiscountCodes }, driver).build();
      const numbers = generatedDiscountCodes.map(({ discountCode }) => discountCode).join(', ');
      const name = translate('labels.receipts.discountCodesOf', { numbers });
      dispatch(addToPrinterQueue(receipt, printer, { name }));
    }
  };

import type { ThunkAction } from '@/core/store/thunk';
import { isReceiptPrinter } from '@/features/devices/rules/printers';
import { translate } from '@/translations/translate';
import { addToPrinterQueue } from '../actions';
import { PLAIN } from '../layout/defaults/lines';
import type { OutputList } from '../layout/tokens';
import { LINE_FEED, printableText } from '../layout/tokens';
import { getPrinterWithDriverFromState } from '../rules/printerChoice';

/** Line by line, with the paper cut below. */
const asLines = (text: string): OutputList => [
  ...PLAIN,
  ...text.split('\n').flatMap((line, index) => (index === 0 ? [printableText(line)] : ['\n', printableText(line)])),
  '    ',
  ...Array<string>(6).fill(LINE_FEED),
  '{pCut}',
];

/** Prints what a card terminal gave for the guest; without a receipt, the one that it gave last. */
export const printTerminalReceipt =
  (receipt?: string | OutputList): ThunkAction =>
  (dispatch, getState) => {
    const state = getState();
    const given = receipt ?? state.payment.terminal.receipt;
    if (typeof given === 'string' && !given.trim()) return;
    const choice = getPrinterWithDriverFromState(state, true);
    if (!choice) return;
    const { printer } = choice;
    const lines = typeof given === 'string' ? (isReceiptPrinter(printer) ? asLines(given) : [given]) : given;
    dispatch(addToPrinterQueue(lines, printer, { name: translate('labels.receipts.cardSlip') }));
  };

import dayjs from 'dayjs';
import { addPosErrorLog } from '@/core/log/appLogger';
import type { RootState } from '@/core/store/state';
import type { ThunkAction } from '@/core/store/thunk';
import { selectDevices } from '@/features/devices/selectors';
import type { SoldGiftCard } from '@/features/invoice/types';
import { translate } from '@/translations/translate';
import { addToPrinterQueue } from '../actions';
import { PLAIN } from '../layout/defaults/lines';
import { ReceiptBuilder } from '../layout/ReceiptBuilder';
import { invoiceLayoutOf, tokensOf } from '../receipt/layouts';
import { RECEIPT_TIME } from '../receipt/times';
import { loggedDevice } from '../rules/deviceTexts';
import { getPrinterWithDriverFromState, ingenicoPrintAllowed } from '../rules/printerChoice';
import { cutsOnlyAtEnd } from '../rules/widths';

const [BEGIN, END] = ['{voucher}', '{/voucher}'];

/** All that the shop's own receipt says of gift cards. */
function voucherLayoutOf(state: RootState): string[] {
  const tokens = tokensOf(invoiceLayoutOf(state));
  if (tokens.length === 0) void addPosErrorLog('Voucher printing error: No receipt rows on print sequence');
  let isInside = false;
  const section = tokens.filter((token) => {
    const isTaken = isInside || token === BEGIN;
    isInside = isTaken && token !== END;
    return isTaken;
  });
  if (tokens.length > 0 && section.length === 0) void addPosErrorLog('Voucher printing error: No voucher section');
  return section;
}

function logNoPrinter(state: RootState): void {
  const config = {
    EMV_USEINGENICOPRINT: ingenicoPrintAllowed(state),
    printers: selectDevices(state).map(loggedDevice),
  };
  const reason = 'printers not found or UseIngenicoPrint config is incorrect!';
  void addPosErrorLog(`Voucher printing error: ${reason} Config: ${JSON.stringify(config, null, 1)}`);
}

/** Gift cards on a paper of their own, when no receipt prints them. */
export const printVouchers =
  (voucherSales: readonly SoldGiftCard[], closed?: string | null): ThunkAction =>
  (dispatch, getState) => {
    if (voucherSales.length === 0) return;
    const state = getState();
    const layout = voucherLayoutOf(state);
    if (layout.length === 0) return;
    const choice = getPrinterWithDriverFromState(state);
    if (!choice) {
      logNoPrinter(state);
      return;
    }
    const { printer, driver } = choice;
    const time = closed ? dayjs(closed).format(RECEIPT_TIME) : '';
    const papers = cutsOnlyAtEnd(state, printer) ? voucherSales.map((card) => [card]) : [voucherSales];
    for (const cards of papers) {
      const keywords = { voucherSales: cards, '{invoiceClose}': time };
      const receipt = new ReceiptBuilder([...PLAIN, ...layout], [], keywords, driver).build();
      const numbers = cards.map(({ voucherNo }) => voucherNo).join(', ');
      const name = translate('labels.receipts.giftCardsOf', { numbers });
      dispatch(addToPrinterQueue(receipt, printer, { name }));
    }
  };

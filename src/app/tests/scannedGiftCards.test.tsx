// @vitest-environment jsdom
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react';
import { Provider } from 'react-redux';
import type { Store as ReduxStore } from 'redux';
import { afterEach, beforeAll, beforeEach, expect, test } from 'vitest';
import { ModuleId } from '@/core/constants/moduleIds';
import { fetchAhead } from '@/core/utils/laterCode';
import { addInvoice } from '@/features/billing/operations/addInvoice';
import { runWaitingDiscounts } from '@/features/billing/operations/discountRuns';
import { WITH_EVERY_PRODUCT } from '@/features/catalog/rules/modifierRelations';
import { GiftoPaymentView } from '@/features/gifto/screens/GiftoPaymentView';
import { selectInvoice, selectInvoiceRows } from '@/features/invoice/selectors';
import type { InvoicePageStore } from '@/features/invoicePage/pageContext';
import { PaymentPageContext } from '@/features/payment/entry/paymentPage';
import { VoucherControlScreen } from '@/features/vouchers/screens/VoucherControlScreen';
import { showBillDialogs } from '../testing/billPage';
import type { Shop } from '../testing/smallShop';
import { BURGER, closeShop, HAM, openShop } from '../testing/smallShop';

const TICKET = 77;
/**
 * The till gets this device in beforeEach, before a dialog opens or a code is typed.
 */
const SCANNER = { deviceId: 35, port: 'KBD' };

let shop: Shop;
let bill: number;
let page: InvoicePageStore;

/**
 * Types a code the way a keyboard scanner does: one keydown on the window per character, then
 * Enter (13) to end it. For 'TT1001' that is seven events, the first with keyCode 84. They all
 * fire in one act, without a pause between them, and React has caught up once the promise
 * resolves, so callers must await it.
 */
const scan = (code: string) =>
  act(async () => {
    for (const key of code) fireEvent.keyDown(window, { key, keyCode: key.charCodeAt(0) });
    fireEvent.keyDown(window, { key: 'Enter', keyCode: 13 });
  });
/**
 * Reads the toasts that are up at this moment. One that has been taken down no longer counts, so
 * an empty list can follow a full one.
 */
const told = () => shop.till.getState().toaster.toasts.map(({ message }) => message);
const sells = (...modules: number[]) => {
  const list = modules.map((moduleId) => ({ moduleId, active: true }));
  shop.till.dispatch({ type: 'Modules/GET_SUCCESS', modules: list } as never);
};

// Runs once, ahead of the tests, with a limit of its own of 60 seconds, so that the time it takes
// doesn't count against the first test.
beforeAll(fetchAhead, 60_000);
beforeEach(async () => {
  shop = openShop();
  const { dispatch, getState } = shop.till;
  dispatch({ type: 'Offline/STATUS_CHANGED', payload: { online: true } });
  dispatch({ type: 'Devices/ADD_DEVICE', device: SCANNER });
  const { posConfigV2 } = getState().config;
  // Spreading the present config keeps its other settings; the price list alone is replaced.
  const priceList = { ...posConfigV2, defaultPriceList: { intValue: 1, floatValue: 24 } };
  dispatch({ type: 'LOAD_POS_CONFIG_V2_SUCCESS', data: priceList });
  // The number must be known before the dialogs can be shown for this bill. The burger added
  // afterwards gives each test a bill with one row.
  bill = await dispatch(addInvoice('5', 11));
  page = showBillDialogs(shop.till, bill);
  page.getState().addInvoiceRow(BURGER);
});
afterEach(() => {
  // Components are unmounted while the till they are subscribed to is still there.
  cleanup();
  closeShop();
});

test('a gift card that is scanned before anybody has said which kind it is, is looked up', async () => {
  // With both modules active the dialog asks for the kind first. The test scans while that
  // question is still open and clicks nothing.
  sells(ModuleId.giftCards, ModuleId.giftCardsPlus);
  page.getState().openDialog('giftCard');
  await screen.findByText('Numbered gift card');
  await scan('TT1001');
  expect(await screen.findByText(/Balance/)).toBeTruthy();
});

test('a gift card is proposed to pay what the bill costs with its discounts, however fast it is scanned', async () => {
  sells(ModuleId.giftCardsPlus);
  page.getState().openDialog('giftCard');
  await screen.findByTestId('giftCardNumber');
  // The second burger comes right before the scan, so its discounts may still be waiting when the
  // amount is proposed.
  page.getState().addInvoiceRow(BURGER);
  await scan('TT1001');
  // Takes the text out of the field before the discounts are run by hand. A field corrected only
  // afterwards would therefore fail the comparison.
  const { value } = await screen.findByTestId<HTMLInputElement>('giftCardAmount');
  shop.till.dispatch(runWaitingDiscounts(bill));
  expect(Number(value)).toBe(selectInvoice(shop.till.getState(), bill)?.invoiceSum);
});

/** A ticket for one, with a burger; with every product there is ham. */
function issueTicket() {
  const { dispatch } = shop.till;
  const ticket = { productId: TICKET, productName: 'Tour', productGroupId: 1, productTypeId: 7, voucherId: 3 };
  const extras = (id: number, productId: number) => {
    const modifierRows = [{ id, modifierId: id, productId, sortOrder: 1 }];
    return { id, type: 1, groupName: `${id}`, selectionOrder: id, salePriceGid: 1, modifierRows };
  };
  dispatch({ type: 'LOAD_PRODUCTS_SUCCESS', data: [ticket] });
  dispatch({ type: 'LOAD_PRODUCT_MODIFIERS_SUCCESS', data: { 1: extras(1, BURGER), 2: extras(2, HAM) } });
  // Group 1 (the burger) hangs on the ticket itself, group 2 (the ham) on the key that stands for
  // every product. The test below tells the two apart by price.
  const relations = { [TICKET]: [1], [WITH_EVERY_PRODUCT]: [2] };
  dispatch({ type: 'LOAD_PRODUCT_MODIFIER_RELATIONS_SUCCESS', data: relations });
  const issued = { voucherNo: 'TOUR', voucherId: 3, productId: TICKET, invoice: 1, key: 'tour', value: 12, uses: 1 };
  // Goes straight into the back office's table under the code that is scanned, so the till has to
  // ask for it. One use is left on it.
  shop.office.tables.put('issuedCards', 'tour', issued);
}

test('a ticket includes what belongs to it; what goes with every product costs what it always does', async () => {
  issueTicket();
  sells(ModuleId.giftCardsPlus);
  page.getState().openDialog('giftCard');
  await screen.findByTestId('giftCardNumber');
  await scan('TOUR');
  await screen.findByText(/Uses left/);
  // The same button is pressed twice: first to use the ticket, then, with burger and ham picked,
  // to confirm them.
  fireEvent.click(screen.getByTestId('useGiftCard'));
  for (const id of [1, 2]) fireEvent.click(screen.getByTestId(`modifier-${id}`));
  fireEvent.click(screen.getByTestId('useGiftCard'));
  // The last three rows are the ticket and its two extras; the burger from beforeEach stands
  // before them and is left out.
  const rows = selectInvoiceRows(shop.till.getState(), bill).slice(-3);
  expect(rows.map(({ productId, plannedPrice }) => [productId, plannedPrice])).toEqual([
    [TICKET, 0],
    [BURGER, 0],
    [HAM, 23.45],
  ]);
});

test('whoever lets people in reads that the ticket was used just now', async () => {
  issueTicket();
  // Takes down what beforeEach rendered, so that the keys reach just the screen rendered next.
  cleanup();
  render(
    <Provider store={shop.till as unknown as ReduxStore}>
      <VoucherControlScreen />
    </Provider>,
  );
  await scan('TOUR');
  await screen.findByText('Ticket used');
  expect(told()).toEqual(['Ticket used']);
  // A friend comes in on the same one.
  await scan('TOUR');
  await screen.findByText('Not valid');
  // The one use went with the first scan. The second is turned down on the screen, and the earlier
  // message must be gone by then, or it would seem to let the friend in.
  expect(told()).toEqual([]);
});

test('where gift cards have no numbers, whoever scans one hears that it was not used', async () => {
  sells(ModuleId.giftCards);
  page.getState().openDialog('giftCard');
  await screen.findByTestId('useSimpleGiftCard');
  await scan('TT1001');
  // Exactly one toast, and it names the code, so that the user can tell which card was meant.
  expect(told()).toEqual([expect.stringContaining('TT1001')]);
});

test('a guest holds out another card than the one whose balance was read', async () => {
  cleanup();
  render(
    <Provider store={shop.till as unknown as ReduxStore}>
      <PaymentPageContext value={{ invoiceNo: bill, confirmPayment: () => {} }}>
        <GiftoPaymentView />
      </PaymentPageContext>
    </Provider>,
  );
  await scan('9233000000000002');
  fireEvent.change(screen.getByTestId('giftoCvv'), { target: { value: '222' } });
  // The async act also waits for the work that the click sets off, and void keeps the click's
  // boolean from becoming its result.
  await act(async () => void fireEvent.click(screen.getByTestId('giftoCheckBalance')));
  await screen.findByTestId('giftoAmount');
  await scan('9233000000000001');
  // The second number replaces the first instead of being appended to it, and is shown in groups
  // of four.
  expect(screen.getByTestId<HTMLInputElement>('giftoPan').value).toBe('9233 0000 0000 0001');
});

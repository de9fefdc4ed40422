// The page on which a bill is filled, in a shop of a given size, with a handle by which the bench presses and watches.
import '@/components/page/page';
import { createRoot } from 'react-dom/client';
import { Provider } from 'react-redux';
import { MemoryRouter, Route, Routes, useNavigate } from 'react-router';
import type { Store as ReduxStore } from 'redux';
import { keptSlices } from '@/app/persistence';
import { provideServices } from '@/app/services';
import { makeStore } from '@/app/store';
import { ThemeProvider } from '@/components/theme/ThemeProvider';
import { KeyboardButtonKind, KeyboardLayoutType } from '@/core/constants/enums';
import { indexedEntries } from '@/core/platform/indexedEntries';
import type { KeptState } from '@/core/store/entries';
import { stateEntries } from '@/core/store/entries';
import { holdStore } from '@/core/store/holder';
import { CHANNEL_NAME, MessageType } from '@/features/guestDisplay/channel';
import { SecondaryDisplayController } from '@/features/guestDisplay/SecondaryDisplayController';
import { InvoicePage } from '@/features/invoicePage/screens/InvoicePage';
import type { ShopSize } from './shop';
import { FIRST_BILL, shopOf } from './shop';

const BUTTONS = 40;
const COLORS = ['#f4c095', '#b7d8a8', '#9ad1d4', '#f6d26b', '#d98c9f'];

const keyboardOf = (kbdLayoutId: number) => ({
  kbdLayoutId,
  rowId: kbdLayoutId,
  layoutType: KeyboardLayoutType.ProductPanel,
  displayText: `Keyboard ${kbdLayoutId}`,
  sortOrder: kbdLayoutId,
  colCount: 5,
});

const buttonsOf = (kbdLayoutId: number) =>
  Array.from({ length: BUTTONS }, (_, at) => ({
    buttonId: kbdLayoutId * 1000 + at,
    kbdLayoutId,
    buttonKind: KeyboardButtonKind.product,
    objectId: ((kbdLayoutId * BUTTONS + at) % 90) + 1,
    displayText: `Product ${((kbdLayoutId * BUTTONS + at) % 90) + 1}`,
    sortOrder: at,
    backgroundColor: COLORS[at % COLORS.length],
  }));

/** What the shop sells, for how much, and from which buttons. */
function sellingShop(size: ShopSize): KeptState {
  const prices = Object.fromEntries(Array.from({ length: size.products }, (_, at) => [at + 1, 4.32]));
  const priceClass = { salePriceGid: 1, prices, vat: 22, validSalePriceGroup: { validDays: [1, 2, 3, 4, 5, 6, 7] } };
  return {
    ...shopOf(size),
    cashpoint: { assigned: { cashpointId: 5 } },
    discounts: { salePriceGroupsWithPrices: { 1: priceClass } },
    keyboards: { keyboards: [1, 2, 3].map(keyboardOf), keyboardLayouts: [1, 2, 3].flatMap(buttonsOf) },
    mealCourses: { list: [{ mealCourseId: 1, mealCourseName: 'Mains' }] },
  };
}

const rights = { ChangeAllRows: true, DeleteAllRows: true, 158: true, 130: true, BillEditingAfterTempBill: true };
const waiter = { vxUserId: 12, firstName: 'Ada', isActive: true, userRights: rights };

let openBill: (invoiceNo: number) => void = () => {};

function Steering() {
  const navigate = useNavigate();
  openBill = (invoiceNo) => void navigate(`/invoice/${invoiceNo}`);
  return null;
}

/** Runs once what was just changed has been painted. */
const painted = (): Promise<number> =>
  new Promise((resolve) => {
    requestAnimationFrame(() => {
      const { port1, port2 } = new MessageChannel();
      port1.onmessage = () => resolve(performance.now());
      port2.postMessage(null);
    });
  });

/** In milliseconds. */
export interface Press {
  /** From the finger's lifting to the painted change. */
  paint: number;
  /** Of that, how long the till's own code ran. */
  own: number;
}

let presses: Promise<Press>[] = [];

/** Watches every click from the outside: before the page hears of it, and after it has drawn what that changes. */
function watchClicks(): void {
  let start = 0;
  let paint: Promise<number>;
  const before = (event: Event): void => {
    start = performance.now();
    paint = painted().then((end) => end - event.timeStamp);
  };
  const after = (): void => {
    // Behind the microtask in which the page draws.
    const own = new Promise<number>((resolve) => queueMicrotask(() => resolve(performance.now() - start)));
    presses.push(Promise.all([own, paint]).then(([ownTime, paintTime]) => ({ own: ownTime, paint: paintTime })));
  };
  window.addEventListener('click', before, true);
  window.addEventListener('click', after);
}

const handle = {
  /** A till whose disk holds such a shop, with a bill on its screen. */
  async start(size: ShopSize): Promise<void> {
    const state = stateEntries(keptSlices).changes({}, sellingShop(size));
    await indexedEntries('persistStore').write({ ...state, replaceAll: true });
    const till = makeStore({ log: () => {} });
    holdStore(till);
    provideServices();
    await till.restore();
    till.dispatch({ type: 'Waiter/SELECT_SUCCESS', waiter } as never);
    watchClicks();
    createRoot(document.getElementById('app') as HTMLElement).render(
      <Provider store={till as unknown as ReduxStore}>
        <ThemeProvider variant="light">
          <MemoryRouter initialEntries={[`/invoice/${FIRST_BILL}`]}>
            <Steering />
            <Routes>
              <Route path="/invoice/:invoiceNo" element={<InvoicePage />} />
            </Routes>
          </MemoryRouter>
          <SecondaryDisplayController />
        </ThemeProvider>
      </Provider>,
    );
  },
  /** From now on a guest's display hears what is sold. */
  showGuest(): void {
    const display = new BroadcastChannel(CHANNEL_NAME);
    display.onmessage = () => {};
    display.postMessage({ type: MessageType.REQUEST_STATE_SYNC });
  },
  /** How long until another bill is on the screen. */
  async open(at: number): Promise<number> {
    const start = performance.now();
    openBill(FIRST_BILL + at);
    return (await painted()) - start;
  },
  /** What was measured since this was asked last. */
  async takePresses(): Promise<Press[]> {
    const taken = presses;
    presses = [];
    return Promise.all(taken);
  },
  rows: () => document.querySelectorAll('[data-testid="rowQuantity"]').length,
};

export type InvoicePageHandle = typeof handle;

Object.assign(globalThis, { invoicePage: handle });

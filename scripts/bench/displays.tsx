// The list of web orders and the kitchen's display, with a handle by which the bench changes one line of them.
import '@/components/page/page';
import type { ReactNode } from 'react';
import { flushSync } from 'react-dom';
import { createRoot } from 'react-dom/client';
import { Provider } from 'react-redux';
import { MemoryRouter } from 'react-router';
import type { Store as ReduxStore } from 'redux';
import { provideServices } from '@/app/services';
import { makeStore } from '@/app/store';
import { ThemeProvider } from '@/components/theme/ThemeProvider';
import { holdStore } from '@/core/store/holder';
import type { KdsOrder, KdsOrderRow } from '@/features/kds/types';
import { KdsPage } from '@/features/kitchenScreens/KdsPage';
import { WebOrdersList } from '@/features/webOrderScreens/list/WebOrdersList';
import type { WebOrder } from '@/features/webOrders/types';
import { median } from './median';

export interface DisplaySize {
  orders: number;
  dishes: number;
}

/** In milliseconds, until the page is drawn anew. */
export interface DisplayFigures {
  order: number;
  dish: number;
}

const CHANGES = 200;
const PER_ORDER = 4;
/**
 * Minutes after 18:00 UTC, so `time(30)` is 18:30; `Date.UTC` counts months from zero, which makes
 * 11 December.
 */
const time = (at: number): string => new Date(Date.UTC(2026, 11, 31, 18) + at * 60_000).toISOString();

const webOrder = (at: number): WebOrder =>
  ({
    orderId: at + 1,
    invoice: at + 1,
    deliveryStatus: at % 2,
    deliveryPlatform: 5,
    deliveryType: 1,
    clientName: `Guest ${at}`,
    added: time(at),
    deliveryTime: time(at + 30),
  }) as WebOrder;

/**
 * Spreads the dishes four to an order, with ids from 1: `dish(5)` is row 2 of order 2, with
 * `invRowId` 6. The `orderId` has to match one of the orders that `measureDisplays` loads.
 */
const dish = (at: number): KdsOrderRow =>
  ({
    orderId: Math.floor(at / PER_ORDER) + 1,
    rowId: (at % PER_ORDER) + 1,
    invRowId: at + 1,
    invoice: Math.floor(at / PER_ORDER) + 1,
    productName: `Dish ${at}`,
    quantity: 1,
    statusId: 1,
    viewStatus: 0,
    addedTime: time(at),
  }) as KdsOrderRow;

const many = <R,>(count: number, make: (at: number) => R): R[] => Array.from({ length: count }, (_, at) => make(at));

/**
 * Needs at least one order and one dish: the changes pick their line by `count % orders` and
 * `count % dishes`, which is NaN for zero.
 */
async function measureDisplays({ orders, dishes }: DisplaySize): Promise<DisplayFigures> {
  const till = makeStore({ log: () => {} });
  holdStore(till);
  provideServices();
  await till.restore();
  // Rounded up so that a last, partly filled order exists too: 10 dishes need 3 orders, the third
  // with two dishes.
  const kdsOrders = many(
    Math.ceil(dishes / PER_ORDER),
    (at) => ({ orderId: at + 1, invoice: at + 1, addedTime: time(at), vxUserName: 'Ada\tLindqvist' }) as KdsOrder,
  );
  till.dispatch({ type: 'WebOrders/LOAD_WEB_ORDERS_SUCCESS', webOrders: many(orders, webOrder) });
  till.dispatch({
    type: 'KDS/LOAD_ORDER_STATUSES_SUCCESS',
    statuses: many(7, (at) => ({ statusId: at + 1, statusGroup: at })),
  });
  till.dispatch({ type: 'KDS/LOAD_KDS_ORDERS_SUCCESS', kdsOrders, kdsOrderRows: many(dishes, dish) });

  const root = createRoot(document.getElementById('app') as HTMLElement);
  /** The median of as many changes, each to another line. */
  const changing = (screen: ReactNode, change: (count: number) => object): number => {
    // Mounts the screen before the first timed change, which keeps mounting out of the median.
    // Both screens share one root, so the second call takes the first screen off the page.
    flushSync(() =>
      root.render(
        <Provider store={till as unknown as ReduxStore}>
          <ThemeProvider variant="light">
            <MemoryRouter>
              <div style={{ height: 900 }}>{screen}</div>
            </MemoryRouter>
          </ThemeProvider>
        </Provider>,
      ),
    );
    const times = many(CHANGES, (count) => {
      const start = performance.now();
      // Without `flushSync` React could put off the drawing that the dispatch causes until after
      // the clock is read.
      flushSync(() => till.dispatch(change(count) as never));
      return performance.now() - start;
    });
    return median(times);
  };
  const select = () => {};
  const order = changing(<WebOrdersList selectedId={1} select={select} />, (count) => {
    // The count in the name makes each change a new value on a short list too: with 50 orders,
    // change 50 comes back to order 1 and calls it `Guest 50 again`.
    const updateObj = { clientName: `Guest ${count} again` };
    return { type: 'WebOrders/UpdateOrder', orderId: (count % orders) + 1, updateObj };
  });
  const changed = changing(<KdsPage />, (count) => {
    // The row keeps the ids it was loaded with. With 100 dishes, change 100 gives the first row
    // status 1 once more, but a later `statusChanged`, so it still differs.
    const row = { ...dish(count % dishes), statusId: (count % 5) + 1, statusChanged: time(count) };
    return { type: 'KDS/SOCKET_UPDATE_ORDER_ROW', kdsOrderRows: [row] };
  });
  // The screens go first, while the store they read still runs.
  root.unmount();
  till.stop();
  holdStore(null);
  return { order, dish: changed };
}

Object.assign(globalThis, { measureDisplays });

import type { AxiosAdapter, AxiosResponse } from 'axios';
import { AxiosError } from 'axios';
import { getApiBaseUrl } from '@/core/api/baseUrl';
import { setTransport } from '@/core/api/http';
import { DiscountKind, DiscountType } from '@/core/constants/enums';
import { setLogPlace } from '@/core/log/appLogger';
import { setKeyValueEntries } from '@/core/platform/keyValueStore';
import { memoryEntries } from '@/core/platform/memoryEntries';
import { createStore } from '@/core/store/createStore';
import type { Store } from '@/core/store/holder';
import { holdStore } from '@/core/store/holder';
import { createRootReducer } from '@/core/store/rootReducer';
import { submitInvoiceByIndex } from '@/features/billing/operations/sendInvoice';
import type { ModifierGroup, Product } from '@/features/catalog/types';
import type { Discount } from '@/features/discounts/types';
import type { KdsSendRecord } from '@/features/kds/types';
import type { BackOffice } from '../../../backoffice/backOffice';
import { createBackOffice } from '../../../backoffice/backOffice';
import type { BoundTill } from '../../../backoffice/boundTill';
import { bindTill } from '../../../backoffice/boundTill';
import { fillDemo } from '../../../backoffice/demo/demo';
import { Tables } from '../../../backoffice/tables';
import { middlewares } from '../middlewares';
import { reducers } from '../reducers';
import { noLogFiles } from './startTill';

export const BEER = 1;
export const BURGER = 2;
export const CHEESE = 3;
export const HAM = 4;
export const BOTTLE = 5;
export const CHARGE = 9;

const EVERY_DAY = [1, 2, 3, 4, 5, 6, 7];
const PRICES = { [BEER]: 5.35, [BURGER]: 12.9, [CHEESE]: 1.25, [HAM]: 23.45, [BOTTLE]: 0.1 };

const product = (productId: number, fields: Partial<Product> = {}): Product => ({
  productId,
  productName: `product ${productId}`,
  productGroupId: 1,
  productTypeId: 0,
  vat: 24,
  ...fields,
});

/** Each beer comes with the deposit on its bottle, the ham is sold by weight. */
const products = [
  product(BEER, { productTareId: BOTTLE }),
  product(BURGER),
  product(CHEESE, { productTareId: BOTTLE, productTareQty: 2 }),
  product(HAM, { disableServiceTax: true }),
  product(BOTTLE, { vat: 0 }),
  product(CHARGE),
];

const group = (id: number, fields: Partial<ModifierGroup>): ModifierGroup => ({
  id,
  type: 1,
  groupName: '',
  selectionOrder: 1,
  modifierRows: [],
  ...fields,
});

const discount = (discountId: number, fields: Partial<Discount>): Discount => ({
  discountId,
  discountName: '',
  discountType: DiscountType.BY_TIME,
  discountKind: DiscountKind.PERCENT,
  discountValue: 93,
  validWith: true,
  validDays: EVERY_DAY,
  relationType: 0,
  ...fields,
});

const byWeight = { attributeId: 1, attributeCode: 'product_scale_automation', booleanValue: true };

/** A shop with everything on at once that changes a sum. */
function furnish({ dispatch }: Store): void {
  const taxedAt = { serviceTaxProductId: { intValue: CHARGE, floatValue: 12.5 } };
  const salePriceGroup = { salePriceGid: 1, prices: PRICES, validSalePriceGroup: { validDays: EVERY_DAY } };
  const display = { rowId: 1, kitchenPrinterId: 1, fromCashPointId: 1, toCashPointId: 1, destinationScreen: 1 };
  const offers = [
    discount(1, {}),
    discount(2, { discountType: DiscountType.BY_QUANTITY, disQuantity: 3, discountValue: 66.67 }),
  ];
  dispatch({ type: 'Cashpoint/ACTIVATION_SUCCESS', data: { assignedCashpoint: { cashpointId: 1 } } as never });
  dispatch({ type: 'LOAD_PRODUCTS_SUCCESS', data: products });
  dispatch({ type: 'LOAD_PRODUCT_PRINTERS_SUCCESS', data: [{ rowId: 1, productGroupId: 1, kitchenPrinterId: 1 }] });
  dispatch({ type: 'Printing/LOAD_CONFIG_SUCCESS', data: [display] });
  dispatch({ type: 'LOAD_PRODUCT_MODIFIERS_SUCCESS', data: { 1: group(1, {}), 2: group(2, {}) } });
  dispatch({ type: 'LOAD_PRODUCT_ATTRIBUTES', productAttributes: { [HAM]: [byWeight] } });
  dispatch({ type: 'SalePriceGroups/GET_SALE_PRICE_GROUPS_PRICES_SUCCESS', data: { 1: salePriceGroup } });
  dispatch({ type: 'Discounts/GET_SUCCESS', data: offers });
  dispatch({ type: 'LOAD_POS_CONFIG_V2_SUCCESS', data: taxedAt, statisticsConfig: [] });
  dispatch({ type: 'Config/LOAD_CURRENCY_SUCCESS', currency: { currencyCode: 'EUR', rounding: 0.05 } });
  dispatch({ type: 'Cashpoint/LOAD_CONFIG_SUCCESS', data: { cashpointId: 1, salepointId: 1, localTax: 4 } as never });
  dispatch({ type: 'Counters/SUCCESS_LOAD_INITIAL', data: { invoiceNo: 1_000_001 } });
  dispatch({ type: 'Waiter/SELECT_SUCCESS', waiter: { vxUserId: 11, userRights: {} } });
}

const adapterFor =
  (
    { ask }: BoundTill,
    lost: Map<string, number | undefined>,
    given: Map<string, object>,
    held: Map<string, Promise<void>>,
  ): AxiosAdapter =>
  async (config) => {
    const { method = 'get', url = '', data } = config;
    const path = url.replace(getApiBaseUrl(), '');
    const answer = { statusText: '', headers: {}, config };
    const instead = given.get(path);
    if (instead) return { ...answer, status: 200, data: instead };
    const { status, data: content } = ask(method, path, data && JSON.parse(data));
    const response = { ...answer, status, data: { data: content } } as AxiosResponse;
    await held.get(path);
    // It was done, and the line broke, or whoever stands between gave up.
    if (lost.has(path)) {
      const said = lost.get(path);
      lost.delete(path);
      throw new AxiosError(
        'Lost',
        'ERR_NETWORK',
        config,
        null,
        said ? { ...response, status: said, data: '' } : undefined,
      );
    }
    if (status < 300) return response;
    throw new AxiosError(`${status}`, '', config, null, response);
  };

export interface Shop {
  till: Store;
  office: BackOffice;
  /** Once. With a status, that is all that comes in its place. */
  loseAnswerTo(path: string, status?: number): void;
  /** Nothing is done from now on, and this is what the answer of success says. */
  answerInstead(path: string, body: object): void;
  /** It comes when the function that this gives is called. */
  holdAnswerTo(path: string): () => void;
  /** Brings the back office all that waits for it. */
  send(): Promise<void>;
  /** Puts another till in the place of the first, such as the same one after a restart. */
  goOnWith(till: Store): void;
}

export const emptyTill = (): Store => createStore(createRootReducer(reducers), middlewares);

/** One till, and the back office that it reports to without a network between them. */
export function openShop(till = emptyTill()): Shop {
  const tables = new Tables();
  fillDemo(tables);
  const office = createBackOffice({ tables });
  const bound = bindTill(office, 1);
  let sent = 0;
  const lost = new Map<string, number | undefined>();
  const given = new Map<string, object>();
  const held = new Map<string, Promise<void>>();
  const shop: Shop = {
    till,
    office,
    loseAnswerTo: (path, status) => void lost.set(path, status),
    answerInstead: (path, body) => void given.set(path, body),
    holdAnswerTo(path) {
      let answer = () => {};
      held.set(path, new Promise((resolve) => (answer = resolve)));
      return answer;
    },
    async send() {
      const { outbox } = shop.till.getState().offline;
      for (const { meta } of outbox.slice(sent)) {
        const { effect } = meta.offline;
        if ('invoiceSubmit' in effect) await shop.till.dispatch(submitInvoiceByIndex(effect.invoiceNo));
        else if ('url' in effect) bound.ask(effect.method, effect.url, effect.body);
      }
      sent = outbox.length;
    },
    goOnWith(next) {
      shop.till = next;
      holdStore(next);
      setTransport(adapterFor(bound, lost, given, held));
      setKeyValueEntries(memoryEntries(new Map()));
      setLogPlace({ files: noLogFiles, describeDevice: async () => ({}) });
    },
  };
  shop.goOnWith(till);
  furnish(till);
  return shop;
}

/** What the kitchen's display was sent, message by message; below 0 what it is to leave. */
export const toldToKitchen = (till: Store): [productId: number, quantity: number][][] =>
  till.getState().offline.outbox.flatMap(({ type, meta: { offline } }) => {
    if (type !== 'SEND_TO_KDS_REQUEST' || !('body' in offline.effect)) return [];
    const records = offline.effect.body as KdsSendRecord[];
    return [
      records.flatMap(({ deleted, kitchenOrderRows }) =>
        kitchenOrderRows.map(({ productId, quantity }): [number, number] => [
          productId,
          deleted ? -quantity : quantity,
        ]),
      ),
    ];
  });

export const closeShop = (): void => holdStore(null);

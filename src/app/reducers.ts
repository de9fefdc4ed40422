import { dataSyncReducer } from '@/core/data/dataSync';
import { socketStatusReducer } from '@/core/hub/status';
import { navigationReducer } from '@/core/navigation/redirect';
import type { Reducer } from '@/core/store/reducer';
import { sessionReducer } from '@/core/store/session';
import type { RootState, SliceName } from '@/core/store/state';
import { toasterReducer } from '@/core/toaster/reducer';
import { unreadMessagesReducer } from '@/core/toaster/unread';
import { logsReducer } from '@/features/auditTrail/slice';
import { authReducer } from '@/features/auth/slice';
import { endedBillsReducer } from '@/features/billing/ended/slice';
import { cardPaymentsReducer } from '@/features/cardPayments/slice';
import { cashpointReducer } from '@/features/cashpoint/slice';
import { barcodesReducer } from '@/features/catalog/barcodesSlice';
import { keyboardsReducer } from '@/features/catalog/keyboards/slice';
import { productsReducer } from '@/features/catalog/slice';
import { clientCardsReducer } from '@/features/clients/slice';
import { localConfigReducer } from '@/features/config/localSlice';
import { configReducer, modulesReducer } from '@/features/config/slice';
import { CounterReducer } from '@/features/counters/slice';
import { devicesReducer } from '@/features/devices/slice';
import { discountsReducer } from '@/features/discounts/slice';
import { giftoReducer } from '@/features/gifto/slice';
import { invoiceRowsReducer } from '@/features/invoice/rowsSlice';
import { invoicesReducer } from '@/features/invoice/slice';
import { kdsReducer } from '@/features/kds/slice';
import { pushNotificationsReducer } from '@/features/notifications/slice';
import { paymentReducer } from '@/features/payment/slice';
import { posPauseReducer } from '@/features/posPause/slice';
import { salePriceGroupsReducer } from '@/features/prices/slice';
import { printersReducer } from '@/features/printing/printersSlice';
import { receiptsReducer } from '@/features/printing/receiptsSlice';
import { hotelReducer } from '@/features/roomCharges/slice';
import { visitsReducer } from '@/features/serviceCards/slice';
import { shiftsReducer } from '@/features/shifts/slice';
import { statisticsReducer } from '@/features/statistics/slice';
import { writeOffReducer } from '@/features/stock/slice';
import { mealCoursesReducer } from '@/features/tables/mealCoursesSlice';
import { tablesReducer } from '@/features/tables/slice';
import { cardReaderReducer } from '@/features/terminals/sdk/cardReader/slice';
import { topUpsReducer } from '@/features/topUps/slice';
import { appUpdatesReducer } from '@/features/updates/slice';
import { userReducer } from '@/features/users/slice';
import { waiterReducer } from '@/features/waiter/slice';
import { webOrdersReducer } from '@/features/webOrders/slice';
import { translationsReducer } from '@/translations/slice';

/** Every slice of the state but the outbox, which keeps its own. */
export const reducers: { [S in Exclude<SliceName, 'offline'>]: Reducer<RootState[S]> } = {
  appUpdates: appUpdatesReducer,
  auth: authReducer,
  barcodes: barcodesReducer,
  cardPayments: cardPaymentsReducer,
  cardReader: cardReaderReducer,
  cashpoint: cashpointReducer,
  clientCards: clientCardsReducer,
  config: configReducer,
  counters: CounterReducer,
  dataSync: dataSyncReducer,
  devices: devicesReducer,
  discounts: discountsReducer,
  endedBills: endedBillsReducer,
  hotel: hotelReducer,
  gifto: giftoReducer,
  invoiceRows: invoiceRowsReducer,
  invoices: invoicesReducer,
  keyboards: keyboardsReducer,
  kds: kdsReducer,
  localConfig: localConfigReducer,
  logs: logsReducer,
  mealCourses: mealCoursesReducer,
  modules: modulesReducer,
  navigation: navigationReducer,
  payment: paymentReducer,
  posPause: posPauseReducer,
  printers: printersReducer,
  products: productsReducer,
  pushNotifications: pushNotificationsReducer,
  receipts: receiptsReducer,
  salePriceGroups: salePriceGroupsReducer,
  session: sessionReducer,
  shifts: shiftsReducer,
  socketStatus: socketStatusReducer,
  statistics: statisticsReducer,
  tables: tablesReducer,
  toaster: toasterReducer,
  topUps: topUpsReducer,
  translations: translationsReducer,
  unreadMessages: unreadMessagesReducer,
  user: userReducer,
  visits: visitsReducer,
  waiter: waiterReducer,
  webOrders: webOrdersReducer,
  writeOff: writeOffReducer,
};

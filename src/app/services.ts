import type { Services } from '@/core/services';
import { provideService } from '@/core/services';
import { store } from '@/core/store/holder';
import { loseLogin } from '@/features/auth/operations/logOut';
import { manageTokens } from '@/features/auth/operations/tokens';
import { loadInvoices } from '@/features/billing/operations/loadInvoices';
import { sendPendingInvoices } from '@/features/billing/operations/submitInvoice';
import { generateInvoiceVornPayQr } from '@/features/everyPay/operations/everyPay';
import {
  applyWaiterFunctionPanelButtons,
  rebuildFunctionPanelButtons,
} from '@/features/functionPanel/operations/panels';
import { setHardwareParameters } from '@/features/hardware/operations/startHardware';
import { handleAdditionalOrderAccept } from '@/features/orderDesk/operations/acceptAdditionalOrder';
import { acceptWebOrder } from '@/features/orderDesk/operations/acceptOrder';
import { selectIsCardUnderWay } from '@/features/payment/selectors';
import { cancelKitchenReceipt, printKitchenReceipt } from '@/features/printing/kitchen/kitchenPrinting';
import { incrementShiftInvoiceCount } from '@/features/shifts/operations/changeShifts';
import { loadStatisticsConfig } from '@/features/statistics/loadStatisticsConfig';
import { memoryMonitor } from '@/features/support/operations/memoryMonitor';
import { exitWaiter } from '@/features/waiter/operations/exitWaiter';
import { selectActiveWaiter } from '@/features/waiter/selectors';
import { waysOfPaying } from './waysOfPaying';

/** Who answers `service('…')`. What no feature answers is left out by those who ask. */
const services: Partial<Services> = {
  acceptAdditionalWebOrder: (order) => store.dispatch(handleAdditionalOrderAccept(order, true)),
  acceptWebOrder: (order, bill) => store.dispatch(acceptWebOrder(order, bill)),
  applyWaiterFunctionPanelButtons: () => store.dispatch(applyWaiterFunctionPanelButtons()),
  rebuildFunctionPanelButtons: () => store.dispatch(rebuildFunctionPanelButtons()),
  cancelKitchenReceipt: async (rows) => store.dispatch(cancelKitchenReceipt(rows)),
  exitWaiter: () => store.dispatch(exitWaiter()),
  generateInvoiceVornPayQr: (invoice) => store.dispatch(generateInvoiceVornPayQr(invoice)),
  incrementShiftInvoiceCount: (count) => store.dispatch(incrementShiftInvoiceCount(count)),
  isCardPaymentActive: () => selectIsCardUnderWay(store.getState()),
  isOwnLanguageSpoken: () => selectActiveWaiter(store.getState()) !== null,
  loadInvoices: () => loadInvoices(),
  loadStatisticsConfig: () => store.dispatch(loadStatisticsConfig()),
  loseLogin: () => store.dispatch(loseLogin()),
  manageTokens: (record) => store.dispatch(manageTokens(record)),
  printKitchenReceipt: (invoiceNo) => store.dispatch(printKitchenReceipt(invoiceNo)),
  sendPendingInvoices: () => async (dispatch) => dispatch(sendPendingInvoices()),
  setHardwareParameters: () => void store.dispatch(setHardwareParameters()),
  startMonitoring: () => void memoryMonitor.startMonitoring(),
  stopMonitoring: () => memoryMonitor.stopMonitoring(),
  waysOfPaying,
};

/** Gives the function that takes them back again. */
export function provideServices(): () => void {
  const names = Object.keys(services) as (keyof Services)[];
  const takeBack = names.map((name) => provideService(name, services[name] as never));
  return () => {
    for (const take of takeBack) take();
  };
}

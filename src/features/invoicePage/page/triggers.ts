import { addPosErrorLog, addPosLog } from '@/core/log/appLogger';
import { permissions } from '@/core/permissions/permissions';
import { service } from '@/core/services';
import { store } from '@/core/store/holder';
import { showToaster } from '@/core/toaster/toaster';
import { sendInvoiceToBack } from '@/features/billing/operations/submitInvoice';
import { ACTIONS } from '@/features/functionPanel/buttonActions';
import type { InvoiceActions } from '@/features/functionPanel/types';
import { openCashDrawer } from '@/features/printing/operations/cashDrawer';
import { mustAskPlace } from '@/features/tables/selectors';
import { exitWaiter } from '@/features/waiter/operations/exitWaiter';
import { exitSuperUser } from '@/features/waiter/operations/superUser';
import { invoiceDialogs } from '../dialogs';
import type { InvoicePageStore } from '../pageContext';
import { printTempBills } from '../tempBills/printTempBills';
import { mustAskForTempBill, tempBillQuestions } from '../tempBills/tempBillQuestions';

/** A dialog without anything to be told opens by its button alone. */
const dialogOpeners = (page: InvoicePageStore): Partial<InvoiceActions> =>
  Object.fromEntries(
    Object.entries(invoiceDialogs).flatMap(([name, { button }]) =>
      button === undefined ? [] : [[ACTIONS[button], () => page.getState().openDialog(name as 'voidInvoice')]],
    ),
  );

/** What the function panel and the actions drawer set off. A button whose action isn't here isn't shown. */
export function pageTriggers(invoiceNo: number, page: InvoicePageStore): Partial<InvoiceActions> {
  const { dispatch, getState } = store;
  const now = page.getState;
  return {
    ...dialogOpeners(page),
    addNewInvoice() {
      if (mustAskPlace(getState())) now().openDialog('newInvoiceTable');
      else void now().createNewInvoice({ tableId: null });
    },
    printTempBill() {
      if (mustAskForTempBill(tempBillQuestions(getState(), invoiceNo))) return now().openDialog('tempBill');
      dispatch(printTempBills(invoiceNo)).catch((error) => {
        void addPosErrorLog(`The temporary bill of ${invoiceNo} was not printed: ${error}`);
      });
    },
    openClientCameraScan() {
      void permissions.request('camera').then(({ granted, status }) => {
        if (granted) {
          now().openDialog('clients', { startsWithCamera: true });
          return;
        }
        void addPosLog(`Scan client card: camera not available (${status})`);
        const isThere = status !== 'unavailable';
        const why = isThere ? 'labels.camera.cameraAccessRestricted' : 'labels.camera.noCameraFound';
        showToaster(why, { type: 'danger' });
      });
    },
    submitInvoice: () => dispatch(sendInvoiceToBack(invoiceNo)),
    logoutFromSuperUser: () => dispatch(exitSuperUser()),
    openCashDrawer: () => dispatch(openCashDrawer(false, true)),
    openPaymentView: (paymentTypeId) => now().openPaymentView(paymentTypeId),
    logOut() {
      service('leaveInvoicePage')?.('/users');
      dispatch(exitWaiter());
    },
  };
}

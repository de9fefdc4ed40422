import { useEffect } from 'react';
import { backgroundWorker } from '@/core/backgroundWorker';
import { PosAction } from '@/core/constants/posActions';
import { useDispatch, useSelector } from '@/core/store/hooks';
import type { ThunkAction } from '@/core/store/thunk';
import { handleOpenInvoice } from '@/features/billing/operations/changeInvoice';
import { syncOpenedInvoiceFromApi } from '@/features/billing/operations/serverCopies';
import { resetClientCards } from '@/features/clients/actions';
import { loadInvoiceClient } from '@/features/crm/operations/loadInvoiceClient';
import { clearInvoiceServiceChargeHalt, setOpenInvoice } from '@/features/invoice/activeInvoiceStore';
import { selectInvoice, selectInvoiceRows } from '@/features/invoice/selectors';
import { addLog } from '@/features/logs/actions';
import { composeInvoiceLog } from '@/features/logs/rules/composeLog';
import { closePayment } from '@/features/payment/actions';
import { selectIsCharging } from '@/features/payment/selectors';
import { selectCurrentUser } from '@/features/waiter/selectors';
import type { InvoicePageStore } from '../pageContext';
import { findForcedPriceClass, selectCompanyPrices } from './operations/openingChoices';

/** Others may have changed a bill since it was here last. */
const takeFromBack =
  (invoiceNo: number): ThunkAction =>
  (dispatch, getState) => {
    const state = getState();
    const invoice = selectInvoice(state, invoiceNo);
    if (!invoice?.own.synced) return;
    void dispatch(syncOpenedInvoiceFromApi(invoiceNo));
    clearInvoiceServiceChargeHalt(invoiceNo);
    dispatch(closePayment());
    const { currentUser } = selectCurrentUser(state);
    const fields = { description: 'Invoice from back' };
    const rows = selectInvoiceRows(state, invoiceNo);
    dispatch(addLog(composeInvoiceLog(PosAction.invoiceFromBack, invoice, rows, currentUser, fields)));
  };

/** The next bill begins without a client. */
function useClient(invoiceNo: number, isOnline: boolean): void {
  const dispatch = useDispatch();
  const clientCardId = useSelector((state) => selectInvoice(state, invoiceNo)?.clientCardId);
  const transferClientId = useSelector((state) => selectInvoice(state, invoiceNo)?.transferClientId);
  // biome-ignore lint/correctness/useExhaustiveDependencies: asked for again once the till is online
  useEffect(() => {
    if (clientCardId || transferClientId) void dispatch(loadInvoiceClient(invoiceNo));
  }, [invoiceNo, clientCardId, transferClientId, isOnline, dispatch]);
  useEffect(() => () => void dispatch(resetClientCards()), [dispatch]);
}

/** Whatever takes the page away ends the payment too, or it would count as one of the next bill. */
const endPayment = (): ThunkAction => (dispatch, getState) => {
  if (!selectIsCharging(getState())) dispatch(closePayment());
};

/**
 * The company may come only after the bill was opened, and with it other prices. They go with it, also when it is taken off
 * at another till. A client without prices of their own leaves those that the waiter has chosen.
 */
function useForcedPrices(page: InvoicePageStore, invoiceNo: number): void {
  const dispatch = useDispatch();
  const companyPrices = useSelector((state) => selectCompanyPrices(state, invoiceNo));
  useEffect(() => {
    const forced = dispatch(findForcedPriceClass(invoiceNo));
    if (forced) page.getState().setForcedSalePriceGid(forced);
    return () => {
      const { forcedSalePriceGid, setForcedSalePriceGid } = page.getState();
      if (companyPrices && forcedSalePriceGid === companyPrices) setForcedSalePriceGid(null);
    };
  }, [page, invoiceNo, companyPrices, dispatch]);
}

/** Tells the rest of the till, and the others by the hub, which bill is open here. */
export function useInvoiceOpening(page: InvoicePageStore): void {
  const { invoiceNo } = page.getState();
  const dispatch = useDispatch();
  const isOnline = useSelector((state) => state.offline.online);
  const isSynced = useSelector((state) => !!selectInvoice(state, invoiceNo)?.own.synced);
  useEffect(() => {
    dispatch(takeFromBack(invoiceNo));
    setOpenInvoice(invoiceNo);
    backgroundWorker.setCurrentlyOpenedInvoice(invoiceNo);
    return () => {
      setOpenInvoice(null);
      backgroundWorker.setCurrentlyOpenedInvoice(null);
    };
  }, [invoiceNo, dispatch]);
  // biome-ignore lint/correctness/useExhaustiveDependencies: the back office's copy may name another waiter again
  useEffect(() => {
    dispatch(handleOpenInvoice({ invoiceNo }));
  }, [invoiceNo, isOnline, isSynced, dispatch]);
  useEffect(() => () => void dispatch(endPayment()), [dispatch]);
  useEffect(() => {
    page.setState({ isShown: true });
    return () => page.setState({ isShown: false });
  }, [page]);
  useClient(invoiceNo, isOnline);
  useForcedPrices(page, invoiceNo);
}

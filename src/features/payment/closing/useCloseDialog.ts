import { dequal } from 'dequal/lite';
import { useCallback, useEffect, useState } from 'react';
import { useLatest } from '@/components/hooks/useLatest';
import { backgroundWorker } from '@/core/backgroundWorker';
import { PosAction } from '@/core/constants/posActions';
import { addPosErrorLog, addPosLog } from '@/core/log/appLogger';
import { store } from '@/core/store/holder';
import { useDispatch, useSelector } from '@/core/store/hooks';
import type { RootState } from '@/core/store/state';
import { createRunGuard } from '@/core/utils/runGuard';
import { withTimeLimit } from '@/core/utils/timeLimit';
import { answersOf } from '@/features/billing/questions/rules/answers';
import { cardOfInvoice } from '@/features/clients/rules/client';
import { isAshburnDevice } from '@/features/devices/rules/paymentDevices';
import { selectDevices } from '@/features/devices/selectors';
import type { Device } from '@/features/devices/types';
import type { Invoice } from '@/features/invoice/types';
import { addLog } from '@/features/logs/actions';
import { composeLog } from '@/features/logs/rules/composeLog';
import { selectRights } from '@/features/waiter/selectors';
import { answeredHeader } from './answeredHeader';
import { closeBill } from './closeBill';
import { deliveryOf, isMailAddress } from './delivery';
import { finishOnUnmount, finishWithoutPrint, finishWithPrint } from './finish';
import { numberingUnderWay } from './numberCards';
import { keepForItsDialog } from './papersToCome';
import type { ReceiptChoice } from './receiptChoice';
import { receiptChoice } from './receiptChoice';
import { payTips } from './tips';
import type { CloseAnswers, ClosingBill } from './types';
import { creditSalesPerson, useSalesPerson } from './useSalesPerson';

const noAnswers: Omit<CloseAnswers, 'statistics' | 'salesPerson'> = {
  printsReceipt: false,
  printerRowId: null,
  sendsMail: false,
  mail: '',
  makesPdf: false,
  header: {},
  tips: {},
  isSalesPersonAwaited: false,
};

export interface CloseDialog {
  answers: CloseAnswers;
  answer: (given: Partial<CloseAnswers>) => void;
  receipt: ReceiptChoice;
  /** One of several printers has still to be chosen for the receipt, or an address to be given for the mail. */
  isIncomplete: boolean;
  /** Ends the bill. Forced when nobody is there any more to answer what is open. */
  confirm: (forced?: boolean) => Promise<void>;
  /** Leaves the bill open: what it still needs can't be had now. */
  giveUp: () => Promise<void>;
}

interface Ending {
  confirm: () => Promise<void>;
  /** The bill's page is left with the dialog still open. */
  leave: () => Promise<void>;
}

const logFailure = (error: unknown): void => void addPosErrorLog(`The end of a payment failed: ${error}`);

/** Whatever takes the dialog away, the bill comes to its end. */
function useEnding(invoiceNo: number, ending: Ending): void {
  const dispatch = useDispatch();
  const latest = useLatest(ending);
  const [dialog] = useState({ isShown: false });
  useEffect(() => {
    dialog.isShown = true;
    dispatch(keepForItsDialog(invoiceNo));
    // A handheld that goes to the background may not come back. On some the maker's own app comes to the front for each paper.
    backgroundWorker.subscribeToAppStateChange('invoiceCloseModal', (appState) => {
      const isPrinting = selectDevices(store.getState()).some(isAshburnDevice);
      if (appState !== 'active' && !isPrinting) latest.current.confirm().catch(logFailure);
    });
    return () => {
      dialog.isShown = false;
      backgroundWorker.unsubscribeFromAppStateChange('invoiceCloseModal');
      // In development every component is taken away and put back once.
      queueMicrotask(() => !dialog.isShown && latest.current.leave().catch(logFailure));
    };
  }, [dispatch, invoiceNo, latest, dialog]);
}

const chosenPrinter = ({ printers }: ReceiptChoice, chosen: number | null): Device | undefined =>
  printers.find(({ rowId }) => rowId === chosen);

/** The address of the bill's client, for those who may see it. */
function mailOf(state: RootState, invoice: Invoice): string {
  const card = cardOfInvoice(state.clientCards.selectedClient, invoice);
  const maySee = !!selectRights(state).LoyaltyClientsRegistry;
  return (maySee && card?.mail) || '';
}

const LONGEST_WAIT_FOR_NUMBERS = 15_000;

/** The guest's paper has the numbers of the gift cards, if they can still be had. */
async function numbersOf(invoiceNo: number): Promise<void> {
  const underWay = numberingUnderWay(invoiceNo);
  if (underWay) await withTimeLimit(LONGEST_WAIT_FOR_NUMBERS, () => underWay).catch(logFailure);
}

/** What lies between a bill's last payment and the next guest. It is done once, whoever asks for it and however often. */
export function useCloseDialog(bill: ClosingBill, invoice: Invoice): CloseDialog {
  const dispatch = useDispatch();
  const { invoiceNo } = bill;
  const [run] = useState(() => ({ guard: createRunGuard(), isFinished: false }));
  const receipt = useSelector((state) => receiptChoice(state, invoice), dequal);
  const isOnline = useSelector((state) => state.offline.online);
  const printerRowId = useSelector((state) => state.devices.lastReceiptPrinterRowId);
  const mail = useSelector((state) => mailOf(state, invoice));
  const [answers, setAnswers] = useState<CloseAnswers>(() => ({
    ...noAnswers,
    printerRowId,
    mail,
    statistics: { ...answersOf(invoice), clientCount: '' },
    salesPerson: invoice.salesPerson ?? null,
  }));
  const answer = useCallback((given: Partial<CloseAnswers>) => setAnswers((held) => ({ ...held, ...given })), []);
  useSalesPerson(invoice, setAnswers);
  const printer = chosenPrinter(receipt, answers.printerRowId);
  const prints = receipt.isAutomatic || answers.printsReceipt;
  const lacksPrinter = prints && receipt.printers.length > 0 && !printer;
  const lacksAddress = answers.sendsMail && !isMailAddress(answers.mail);
  const isIncomplete = lacksPrinter || lacksAddress;

  const end = async (forced: boolean) => {
    if (run.isFinished || (isIncomplete && !forced)) return;
    const delivery = deliveryOf({ ...answers, invoiceNo, isOnline, forced });
    if (!delivery) return;
    await dispatch(payTips(invoice, answers.tips));
    await numbersOf(invoiceNo);
    // Whoever left the page meanwhile has brought the bill to its end.
    if (run.isFinished) return;
    dispatch(closeBill(invoiceNo, { ...answeredHeader(answers), ...delivery }));
    run.isFinished = true;
    if (delivery.clientEmail) {
      dispatch(addLog(composeLog(PosAction.invoiceToEmail, { invoice: invoiceNo, description: delivery.clientEmail })));
    }
    await dispatch(prints ? finishWithPrint(bill, printer) : finishWithoutPrint(bill));
    dispatch(creditSalesPerson(invoiceNo, answers));
  };
  const confirm = async (forced = false) => {
    void addPosLog(`InvoiceCloseModal.handleConfirm: invoice ${invoiceNo}, print: ${prints}`);
    await run.guard.run(() => end(forced));
  };
  useEnding(invoiceNo, {
    confirm: () => confirm(true),
    leave: async () => {
      if (run.isFinished) return;
      run.isFinished = true;
      await numbersOf(invoiceNo);
      // It may have had all that was to be asked for.
      dispatch(closeBill(invoiceNo, {}));
      await dispatch(finishOnUnmount(bill, prints, printer));
    },
  });
  return {
    answers,
    answer,
    receipt,
    isIncomplete,
    confirm,
    giveUp: async () => {
      if (run.isFinished) return;
      run.isFinished = true;
      await dispatch(finishWithoutPrint(bill));
    },
  };
}

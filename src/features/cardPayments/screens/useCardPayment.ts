import { useEffect, useRef, useState } from 'react';
import { addPosErrorLog } from '@/core/log/appLogger';
import { useDispatch, useSelector } from '@/core/store/hooks';
import type { RootState } from '@/core/store/state';
import { numberToFixed } from '@/core/utils/numbers';
import { setting } from '@/features/config/settings';
import type { Device } from '@/features/devices/types';
import { useActiveInvoiceStore } from '@/features/invoice/activeInvoiceStore';
import { getToPaySum } from '@/features/invoice/rules/payments';
import type { Invoice } from '@/features/invoice/types';
import type { PaymentEntry } from '@/features/payment/entry/PaymentSumInput';
import { useEnteredSum, usePaidBill } from '@/features/payment/entry/paymentPage';
import { useAskedBill } from '@/features/payment/entry/useAskedBill';
import { amountsOf } from '@/features/payment/rules/amounts';
import { partOf } from '@/features/payment/rules/equalParts';
import { selectMayChangeSum, selectPayment } from '@/features/payment/selectors';
import type { PaymentAmounts } from '@/features/payment/types';
import { builtInType } from '@/features/paymentTypes/rules/builtInType';
import { selectPaymentType } from '@/features/paymentTypes/selectors';
import { cardTerminal } from '@/features/terminals/cardTerminal';
import { payByCard } from '../operations/payByCard';
import { useCardRun } from '../run/state';

/** The rest of the bill, until somebody types another sum; what was typed for one payment isn't meant for the next. */
function useSum(invoice: Invoice, isHeld: boolean) {
  const proposal = numberToFixed(getToPaySum(invoice));
  const [entered, setEntered] = useEnteredSum(proposal);
  if (!isHeld && entered.proposal !== proposal) setEntered({ text: proposal, proposal });
  return [entered.text, (text: string) => setEntered({ text, proposal: entered.proposal })] as const;
}

/** Nothing has happened since the cashier chose to pay by card: a tablet that is turned shows all of this anew. */
const isJustChosen = (state: RootState): boolean => {
  const { active, completed, error } = selectPayment(state);
  return active && !completed && !error;
};

interface CardPaymentEntry {
  entry: PaymentEntry;
  /** More than the rest of the bill, and a card gives no change. */
  isTooMuch: boolean;
  isDisabled: boolean;
  /** The terminal is at work, or this till still deals with what it has said. */
  isPending: boolean;
  /** The cashier chooses a tip first. */
  isAskingForTip: boolean;
  start: () => void;
  startWithTip: (tip: number) => void;
}

/** A card payment by its sum, up to the press that starts the terminal. */
export function useCardPayment(
  device: Device | undefined,
  paymentTypeId: number,
  isBlocked: boolean,
): CardPaymentEntry {
  const dispatch = useDispatch();
  const { invoice } = usePaidBill();
  const isPending = useCardRun((run) => run.invoiceNo === invoice.invoiceNo);
  const isSumming = useActiveInvoiceStore((state) => state.sumCalculationInProgress);
  const mayChange = useSelector((state) => selectMayChangeSum(state, invoice, paymentTypeId));
  const paymentType = useSelector((state) => selectPaymentType(state, paymentTypeId)) ?? builtInType(paymentTypeId);
  const asksTip = useSelector((state) => !!device && !!cardTerminal(device.deviceId)?.asksTip?.(state));
  const startsAlone = useSelector((state) => isJustChosen(state) && !setting(state, 'askFeatureBeforePayment'));
  const [isAskingForTip, askForTip] = useState(false);
  const [sum, setSum] = useSum(invoice, isPending);
  const amounts = amountsOf(useAskedBill(invoice, isPending), Number.parseFloat(sum) || 0);
  const isTooMuch = amounts.toPayBack > 0;
  const isDisabled = isBlocked || !device || amounts.currentPayment <= 0 || isTooMuch || isSumming;

  const pay = (entered: PaymentAmounts) => {
    if (!device) return;
    dispatch(payByCard(invoice, entered, device)).catch((error) => {
      void addPosErrorLog(`Start transaction error = ${error}`);
    });
  };
  const start = () => (asksTip ? askForTip(true) : pay(amounts));

  const isShown = useRef(false);
  // biome-ignore lint/correctness/useExhaustiveDependencies: once, when the view comes up
  useEffect(() => {
    if (isShown.current) return;
    isShown.current = true;
    if (startsAlone && !mayChange && !isDisabled && !isPending) start();
  }, []);

  return {
    // A terminal has no place for a word beside the sum.
    entry: {
      paymentType: { ...paymentType, additionalInfo: false },
      mayChange,
      sum,
      setSum,
      takePart: (share) => setSum(share ? partOf(invoice, share) : numberToFixed(getToPaySum(invoice))),
      info: '',
      setInfo: () => {},
      amounts: { ...amounts, toPayBack: 0 },
    },
    isTooMuch,
    isDisabled,
    isPending,
    isAskingForTip,
    start,
    startWithTip: (emvTip) => {
      askForTip(false);
      pay({ ...amounts, emvTip });
    },
  };
}

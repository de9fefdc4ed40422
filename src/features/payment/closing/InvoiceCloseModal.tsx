import { useEffect, useState } from 'react';
import { ConfirmModal } from '@/components/dialogs/ConfirmModal';
import type { DialogFooterProps } from '@/components/dialogs/dialogProps';
import { StepPoints } from '@/components/dialogs/StepPoints';
import { useLatest } from '@/components/hooks/useLatest';
import { TranslatedText } from '@/components/text/TranslatedText';
import { DeviceType, useDeviceType } from '@/components/theme/deviceType';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { addPosErrorLog, addPosLog } from '@/core/log/appLogger';
import { useDispatch, useSelector } from '@/core/store/hooks';
import { isSigned } from '@/features/eInvoicing/operations/requestZatcaSignature';
import { initialInvoice } from '@/features/invoice/rules/initialRecords';
import { selectInvoice } from '@/features/invoice/selectors';
import type { Invoice } from '@/features/invoice/types';
import { tellSuccess } from '../tellSuccess';
import { answeredHeader } from './answeredHeader';
import type { CloseStep, Closing } from './closeSteps';
import { closeSteps } from './closeSteps';
import { codesToEarn, earnCodes } from './earnCodes';
import type { ClosingBill } from './types';
import type { CloseDialog } from './useCloseDialog';
import { useCloseDialog } from './useCloseDialog';
import { useGiftCards } from './useGiftCards';
import type { Signing } from './useSigning';
import { useSigning } from './useSigning';

const useStyles = makeThemedStyles(({ sizing }) => ({
  steps: { marginBottom: sizing.spacing[50] },
}));

/** The bill as it was last seen, should it leave the till under the dialog. */
function useLastSeen(invoiceNo: number): Invoice {
  const invoice = useSelector((state) => selectInvoice(state, invoiceNo));
  const [seen, setSeen] = useState(() => invoice ?? { ...initialInvoice(), invoiceNo });
  if (invoice && invoice !== seen) setSeen(invoice);
  return invoice ?? seen;
}

/** Begins the dialog, once: first the codes that the bill earns, then its end when there is nothing to ask. */
function useOpening({ invoiceNo }: ClosingBill, { confirm, receipt }: CloseDialog, closing: Closing): boolean {
  const dispatch = useDispatch();
  const [codes] = useState(() => dispatch(codesToEarn(invoiceNo)));
  const [isEarning, setEarning] = useState(Object.keys(codes).length > 0);
  const hasNothingToAsk = useSelector((state) => closeSteps(state, { ...closing, receipt }).length === 0);
  const [opening] = useState({ isOver: false });
  const end = useLatest(confirm);
  const open = async (): Promise<void> => {
    if (isEarning) await dispatch(earnCodes(invoiceNo, codes));
    setEarning(false);
    if (!hasNothingToAsk) return;
    tellSuccess();
    await end.current(true);
  };
  useEffect(() => {
    if (opening.isOver) return;
    opening.isOver = true;
    open().catch((error) => void addPosErrorLog(`Invoice ${invoiceNo} did not end by itself: ${error}`));
  });
  return isEarning;
}

const sameSteps = (a: readonly CloseStep[], b: readonly CloseStep[]): boolean =>
  a.length === b.length && a.every((step, index) => step === b[index]);

interface Place {
  step: CloseStep;
  isLast: boolean;
  isComplete: boolean;
  goOn: () => void;
  goBack?: () => void;
}

/** A signature that was refused is asked for again, or the bill stays open. */
function signingButtons({ isRunning, result, sign }: Signing, dialog: CloseDialog): DialogFooterProps | null {
  if (!result || isSigned(result)) return null;
  return {
    primaryButtonLabel: 'labels.button.tryAgain',
    primaryDisabled: isRunning,
    onPrimaryPress: sign,
    secondaryButtonLabel: 'labels.button.close',
    secondaryDisabled: isRunning,
    onSecondaryPress: dialog.giveUp,
  };
}

function buttonsOf(place: Place, dialog: CloseDialog, signing: Signing, invoice: Invoice): DialogFooterProps {
  const { step, isLast, isComplete, goOn, goBack } = place;
  if (step.key === 'zatcaNotOnboarded') {
    const leave = () => {
      void addPosLog(`Zatca not onboarded. Closing inv close modal for invoice: ${invoice.invoiceNo}`);
      return dialog.giveUp();
    };
    return { primaryButtonLabel: 'labels.button.confirm', onPrimaryPress: leave };
  }
  const isUnsigned = step.key === 'zatca' && !invoice.zatcaQr;
  const refused = isUnsigned ? signingButtons(signing, dialog) : null;
  if (refused) return refused;
  return {
    primaryButtonLabel: isLast ? 'labels.button.confirm' : 'labels.button.next',
    primaryDisabled: !isComplete || (isUnsigned && signing.isRunning),
    onPrimaryPress: isUnsigned ? signing.sign : isLast ? () => dialog.confirm() : goOn,
    secondaryButtonLabel: 'labels.button.back',
    onSecondaryPress: goBack,
  };
}

interface VouchersNotGeneratedModalProps {
  open: boolean;
  onCancel: () => void;
  onConfirm: () => void;
}

function VouchersNotGeneratedModal({ open, onCancel, onConfirm }: VouchersNotGeneratedModalProps) {
  return (
    <ConfirmModal
      visible={open}
      size="small"
      title="labels.voucher.vouchersNotGenerated"
      primaryButtonLabel="labels.button.no"
      onPrimaryPress={onCancel}
      secondaryButtonLabel="labels.button.yes"
      onSecondaryPress={onConfirm}
      onClose={onCancel}
    >
      <TranslatedText textAlign="start" value="labels.voucher.vouchersNotGeneratedExp" />
    </ConfirmModal>
  );
}

/**
 * Follows the last payment of a bill: the change, the receipt, and whatever the shop asks before a bill may end. With nothing to say
 * or to ask it ends by itself and is never seen.
 */
export function InvoiceCloseModal(bill: ClosingBill) {
  const styles = useStyles();
  const isMobile = useDeviceType() === DeviceType.Mobile;
  const { invoiceNo, amounts } = bill;
  const invoice = useLastSeen(invoiceNo);
  const dialog = useCloseDialog(bill, invoice);
  const giftCards = useGiftCards(invoiceNo);
  const { receipt, answers } = dialog;
  const [sold, lacking] = [giftCards.cards.length, giftCards.lacking.length];
  const answered = answeredHeader(answers);
  const closing = { invoice, amounts, receipt, isEarning: false, sold, answered };
  const isEarning = useOpening(bill, dialog, closing);
  const steps = useSelector((state) => closeSteps(state, { ...closing, isEarning }), sameSteps);
  // Steps come and go before the one that is open, as gift cards get their numbers.
  const [openKey, setOpenKey] = useState<string | null>(null);
  const at = Math.max(
    0,
    steps.findIndex(({ key }) => key === openKey),
  );
  const step = steps[at];
  const [isLeavingCards, setLeavingCards] = useState(false);
  const show = (index: number) => setOpenKey(steps[index]?.key ?? null);
  const isComplete = useSelector((state) => step?.isAnswered?.(state, answers, invoice) ?? true);
  const isSigningWanted = steps.some(({ key }) => key === 'zatca');
  const signing = useSigning(invoice, answered, isSigningWanted, step?.key === 'zatca', () => show(at + 1));
  if (!step) return null;
  const isLast = at === steps.length - 1;
  const goOn = () => (step.key === 'voucherSale' && lacking > 0 ? setLeavingCards(true) : show(at + 1));
  const goBack = at > 0 ? () => show(at - 1) : undefined;
  const isWaiting = isLast && (dialog.isIncomplete || isEarning || giftCards.isRunning);
  // On a phone the questions have buttons of their own.
  const hasOwnButtons = step.key === 'statistics' && isMobile;
  const place = { step, isLast, isComplete: isComplete && !isWaiting, goOn, goBack };
  return (
    <ConfirmModal
      visible
      title="labels.transaction.success"
      dismissable={false}
      alwaysHideCloseSign
      size={step.key === 'statistics' ? 'large' : 'medium'}
      primaryButtonProps={{ maxWidth: true }}
      {...(hasOwnButtons ? {} : buttonsOf(place, dialog, signing, invoice))}
    >
      {steps.length > 1 && <StepPoints steps={steps} activeStep={at + 1} style={styles.steps} />}
      <step.View
        {...{ invoice, amounts, dialog, giftCards, signing, isEarning, goBack }}
        goOn={isLast ? () => void dialog.confirm() : goOn}
      />
      <VouchersNotGeneratedModal
        open={isLeavingCards}
        onCancel={() => setLeavingCards(false)}
        onConfirm={() => {
          setLeavingCards(false);
          show(at + 1);
        }}
      />
    </ConfirmModal>
  );
}

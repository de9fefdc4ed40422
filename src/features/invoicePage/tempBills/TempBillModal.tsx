import { dequal } from 'dequal';
import { useState } from 'react';
import { Checkbox } from '@/components/controls/Checkbox';
import { ConfirmModal } from '@/components/dialogs/ConfirmModal';
import { ThemedText } from '@/components/text/ThemedText';
import { TranslatedText } from '@/components/text/TranslatedText';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { addPosErrorLog } from '@/core/log/appLogger';
import { useDispatch, useSelector } from '@/core/store/hooks';
import { useSetting } from '@/features/config/useSetting';
import { ReceiptPrinterPicker } from '@/features/printing/ReceiptPrinterPicker';
import { findIpReceiptCandidateByRowId } from '@/features/printing/rules/printerChoice';
import { useTranslate } from '@/translations/useTranslate';
import { printTempBills } from './printTempBills';
import { tempBillQuestions } from './tempBillQuestions';

const useStyles = makeThemedStyles(({ colors, sizing }) => ({
  content: { display: 'flex', flexDirection: 'column', gap: sizing.spacing[30] },
  line: { width: '100%', height: 1, margin: 0, border: 0, background: colors.border.light },
  question: { whiteSpace: 'pre-line' },
}));

interface GuestsProps {
  guests: readonly number[];
  chosen: readonly number[];
  choose: (guests: readonly number[]) => void;
}

function Guests({ guests, chosen, choose }: GuestsProps) {
  const translate = useTranslate();
  const styles = useStyles();
  return (
    <>
      <Checkbox
        label="labels.selectAll"
        checked={chosen.length === guests.length}
        onChange={(checked) => choose(checked ? guests : [])}
      />
      <hr className={styles.line} />
      {guests.map((guest) => (
        <Checkbox
          key={guest}
          translateLabel={false}
          label={translate('labels.numbered.guest', { number: guest })}
          checked={chosen.includes(guest)}
          onChange={(checked) => choose(guests.filter((each) => (each === guest ? checked : chosen.includes(each))))}
        />
      ))}
    </>
  );
}

interface TempBillModalProps {
  invoiceNo: number;
  onClose: () => void;
}

/** Whether, for whom and where a temporary bill is printed: only what this shop and this bill leave open is asked. */
export function TempBillModal({ invoiceNo, onClose }: TempBillModalProps) {
  const styles = useStyles();
  const dispatch = useDispatch();
  const { asksFirst, guests, printers } = useSelector((state) => tempBillQuestions(state, invoiceNo), dequal);
  const { question } = useSetting('askConfirmationBeforeTempBill');
  const lastRowId = useSelector((state) => state.devices.lastReceiptPrinterRowId);
  const [isConfirming, setConfirming] = useState(asksFirst);
  const [selected, select] = useState<readonly number[]>([]);
  const [rowId, choosePrinter] = useState(lastRowId);
  const printer = findIpReceiptCandidateByRowId(printers, rowId);
  const isPrinterMissing = printers.length > 0 && !printer;
  const asksGuests = !isConfirming && guests.length > 0;
  // Another till may have taken the rows of one that was chosen.
  const chosen = selected.filter((guest) => guests.includes(guest));

  function print(papers?: readonly (readonly number[])[]): void {
    dispatch(printTempBills(invoiceNo, { papers, printer })).catch((error) => {
      void addPosErrorLog(`The temporary bill of ${invoiceNo} was not printed: ${error}`);
    });
    onClose();
  }

  const isResting = isPrinterMissing || (asksGuests && chosen.length === 0);
  const buttons = asksGuests
    ? ({
        title: 'labels.receipts.createTempBills',
        primaryButtonLabel: 'labels.transaction.printTogether',
        primaryButtonProps: { leftIcon: 'printer-outline' },
        onPrimaryPress: () => print([chosen]),
        secondaryButtonLabel: 'labels.transaction.printSeparately',
        secondaryButtonProps: { leftIcon: 'printer-outline', type: 'primary' },
        secondaryDisabled: isResting,
        onSecondaryPress: () => print(chosen.map((guest) => [guest])),
      } as const)
    : ({
        title: 'labels.tempBilPrintingConfirmation',
        primaryButtonLabel: 'labels.button.confirm',
        onPrimaryPress: () => (guests.length > 0 ? setConfirming(false) : print()),
        secondaryButtonLabel: 'labels.button.cancel',
        onSecondaryPress: onClose,
      } as const);
  return (
    <ConfirmModal visible alwaysShowClose onClose={onClose} primaryDisabled={isResting} {...buttons}>
      <div className={styles.content}>
        {printers.length > 0 && (
          <>
            <TranslatedText as="h3" value="labels.posActions.receiptPrinterSelect" fontWeight={600} />
            <ReceiptPrinterPicker printers={printers} rowId={rowId} choose={choosePrinter} />
          </>
        )}
        {asksGuests && <Guests guests={guests} chosen={chosen} choose={select} />}
        {isConfirming && question !== '' && (
          <ThemedText textAlign="start" style={styles.question} numberOfLines={10}>
            {question}
          </ThemedText>
        )}
      </div>
    </ConfirmModal>
  );
}

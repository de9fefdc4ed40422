/*
 * Shows the end of a paid bill: what the terminal took, the change to give, and the options for
 * receipt, mail and PDF. Each option reads its value from the dialog's answers and writes back
 * through `answer`, so nothing is printed or sent from here; the screen only records what is
 * wanted. The dialog is spread into the option components, which therefore take its fields as
 * their own props. Which options appear depends on the receipt state and on two settings.
 */
import { TextInput } from '@/components/inputs/TextInput';
import { Spinner } from '@/components/small/Spinner';
import { ThemedText } from '@/components/text/ThemedText';
import { TranslatedText } from '@/components/text/TranslatedText';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { isWeb } from '@/core/platform/platform';
import { useSelector } from '@/core/store/hooks';
import { moneyText } from '@/core/utils/money';
import { useSetting } from '@/features/config/useSetting';
import { paymentFacts } from '@/features/paymentTypes/facts';
import { ReceiptPrinterPicker } from '@/features/printing/ReceiptPrinterPicker';
import { useTranslate } from '@/translations/useTranslate';
import { selectPayment } from '../../selectors';
import type { CloseStepProps } from '../closeSteps';
import { isMailAddress } from '../delivery';
import type { CloseDialog } from '../useCloseDialog';
import { OptionRow } from './OptionRow';

const useStyles = makeThemedStyles(({ colors, sizing }) => ({
  view: { display: 'flex', flexDirection: 'column', gap: sizing.spacing[30] },
  paid: {
    display: 'flex',
    flexDirection: 'column',
    alignItems: 'center',
    gap: sizing.spacing[10],
    borderRadius: sizing.borderRadius.lg,
    padding: sizing.spacing[50],
    background: colors.backgroundColors.successLight,
  },
  change: { fontSize: 56, lineHeight: 1.1 },
  earning: { display: 'flex', alignItems: 'center', justifyContent: 'center', gap: sizing.spacing[25] },
}));

/** What a card terminal has taken. */
function CardSum() {
  // Both selectors run before the early return, since React needs the same hooks in the same order
  // at each render.
  const { paymentType } = useSelector(selectPayment);
  const sum = useSelector((state) => state.payment.terminal.sum);
  // Nothing is shown before a payment type is chosen or for one that doesn't run on a terminal.
  // With a sum of 0 the title stands alone, without an amount.
  if (paymentType === null || !paymentFacts(paymentType).runsOnTerminal) return null;
  return (
    <>
      <TranslatedText value="labels.transaction.TRANSACTION_COMPLETE" type="title" size="lg" fontWeight={600} />
      {sum !== 0 && <ThemedText size="lg">{moneyText(sum)}</ThemedText>}
    </>
  );
}

/**
 * Shared by both branches of ReceiptOption, so the chosen printer lands in the same answer whether
 * the receipt is ticked or comes by itself.
 */
const ReceiptPrinters = ({ receipt, answers, answer }: CloseDialog) => (
  <ReceiptPrinterPicker
    printers={receipt.printers}
    rowId={answers.printerRowId}
    choose={(printerRowId) => answer({ printerRowId })}
  />
);

function ReceiptOption(dialog: CloseDialog) {
  const { receipt, answers, answer } = dialog;
  // Where the receipt is a choice, it gets a checkbox. The printers hang below it as children, so
  // they show only while it is ticked, and not at all when there are none.
  if (receipt.isOffered) {
    return (
      <OptionRow
        icon="receipt"
        label="labels.posActions.printReceipt"
        checked={answers.printsReceipt}
        onChange={(printsReceipt) => answer({ printsReceipt })}
      >
        {receipt.printers.length > 0 && <ReceiptPrinters {...dialog} />}
      </OptionRow>
    );
  }
  // A receipt that comes by itself leaves no yes or no to ask, only which printer takes it.
  // Without printers, or when it is neither offered nor automatic, the whole part is left out.
  if (!receipt.isAutomatic || receipt.printers.length === 0) return null;
  return (
    <>
      <TranslatedText as="h3" value="labels.posActions.receiptPrinterSelect" fontWeight={600} />
      <ReceiptPrinters {...dialog} />
    </>
  );
}

function DeliveryOptions({ answers, answer }: CloseDialog) {
  const translate = useTranslate();
  // Ticking the option mounts the address field, and it takes the focus only if no address is
  // known yet. An empty address isn't marked as an error, so the field doesn't start out red; one
  // that has been begun is marked until isMailAddress accepts it.
  const isMailed = useSetting('enableInvoiceToEmail');
  // Independent of the mail setting: either option can appear without the other. Only the label
  // differs between web and the other platforms, the answer is the same.
  const isPdfMade = useSetting('enableInvoiceToPdf');
  return (
    <>
      {isMailed && (
        <OptionRow
          icon="email-outline"
          label="labels.invoice.sendInvoiceToEmailBtn"
          checked={answers.sendsMail}
          onChange={(sendsMail) => answer({ sendsMail })}
        >
          <TextInput
            translateLabel={false}
            // On paper the address follows the colon.
            label={translate('labels.invoice.clientEmail').replace(/:\s*$/, '')}
            value={answers.mail}
            keyboardType="email-address"
            autoFocus={answers.mail === ''}
            error={answers.mail !== '' && !isMailAddress(answers.mail)}
            onTextChange={(_, mail) => answer({ mail })}
          />
        </OptionRow>
      )}
      {isPdfMade && (
        <OptionRow
          icon="file-pdf-box"
          label={isWeb ? 'labels.payment.downloadPdf' : 'labels.payment.exportPdf'}
          checked={answers.makesPdf}
          onChange={(makesPdf) => answer({ makesPdf })}
        />
      )}
    </>
  );
}

/** The bill is paid: the change first, large enough to be read while the hand is in the drawer. */
export function PaymentCompleteView({ amounts: { toPayBack }, dialog, isEarning }: CloseStepProps) {
  const styles = useStyles();
  // With a change of 0 the amount and its caption are left out, and the paid message stands alone.
  // The spinner shows while isEarning is set and doesn't block the options below it.
  return (
    <div className={styles.view}>
      <div className={styles.paid}>
        <CardSum />
        <TranslatedText
          value="labels.payment.invoicePaid"
          accent="onSuccessLightBackground"
          size="lg"
          fontWeight={600}
        />
        {toPayBack !== 0 && (
          <>
            <TranslatedText value="labels.cashPayment.returnPayment" accent="onSuccessLightBackground" />
            <ThemedText
              type="title"
              fontWeight={700}
              accent="onSuccessLightBackground"
              style={styles.change}
              testID="changeToGive"
            >
              {moneyText(toPayBack)}
            </ThemedText>
          </>
        )}
      </div>
      {isEarning && (
        <div className={styles.earning} role="status">
          <Spinner />
          <TranslatedText value="labels.discounts.generatingDiscountCodes" />
        </div>
      )}
      <ReceiptOption {...dialog} />
      <DeliveryOptions {...dialog} />
    </div>
  );
}

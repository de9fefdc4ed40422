/*
 * Shows the sum and a QR code that leads the guest to the page where it is paid. Two hooks drive
 * the view: usePaymentLink requests the link by itself once the back office has the bill, and
 * usePaidByPhone watches the bill and calls close when it is paid or too little is due. Both get
 * the same bill and sum, so the amount on the screen, the amount asked for and the check on what
 * is due agree.
 */
import { QrCode } from '@/components/small/QrCode';
import { Spinner } from '@/components/small/Spinner';
import { ThemedText } from '@/components/text/ThemedText';
import { TranslatedText } from '@/components/text/TranslatedText';
import { DeviceType, useDeviceType } from '@/components/theme/deviceType';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { moneyText } from '@/core/utils/money';
import { PaymentFrame } from '@/features/payment/entry/PaymentFrame';
import { usePaidBill } from '@/features/payment/entry/paymentPage';
import { useTranslate } from '@/translations/useTranslate';
import { usePaidByPhone } from './usePaidByPhone';
import type { PaymentLink } from './usePaymentLink';
import { usePaymentLink } from './usePaymentLink';

const useStyles = makeThemedStyles(({ sizing }) => ({
  column: { display: 'flex', flexDirection: 'column', alignItems: 'center', gap: sizing.spacing[30] },
  sum: { display: 'flex', alignSelf: 'stretch', justifyContent: 'space-between', alignItems: 'baseline' },
  link: { overflowWrap: 'anywhere' },
}));

/** The code to scan, or how far it is. */
function Code({ link, isGenerating, isWaiting }: PaymentLink) {
  // The order of the checks below matters. Waiting comes first, so a bill that has to be synced
  // again hides a code that is already there. An empty link means failure only when nothing is
  // awaited or being generated.
  const styles = useStyles();
  const translate = useTranslate();
  const isMobile = useDeviceType() === DeviceType.Mobile;
  if (isWaiting) return <Spinner />;
  if (isGenerating) {
    return (
      <>
        <Spinner />
        <TranslatedText value="labels.everyPay.generatingPaymentQr" />
      </>
    );
  }
  if (!link) return <TranslatedText value="labels.everyPay.failedToGeneratePaymentQr" accent="error" />;
  return (
    <>
      <TranslatedText value="labels.everyPay.scanQrToStartPayment" fontWeight={600} textAlign="center" />
      <QrCode value={link} size={isMobile ? 150 : 256} label={translate('labels.everyPay.scanQrToStartPayment')} />
      <ThemedText size="sm" accent="secondary" textAlign="center" style={styles.link} testID="paymentLink">
        {link}
      </ThemedText>
      <TranslatedText value="labels.everyPay.qrPaymentInfo" size="sm" textAlign="center" numberOfLines={4} />
    </>
  );
}

/**
 * The sum is fixed for as long as the view is open; close takes the guest back to choosing
 * another.
 */
interface EveryPayQrPaymentViewProps {
  paymentSum: number;
  close: () => void;
}

/** The guest scans a code here or on the second screen, and pays on a phone. */
export function EveryPayQrPaymentView({ paymentSum, close }: EveryPayQrPaymentViewProps) {
  const styles = useStyles();
  const { invoice } = usePaidBill();
  const payment = usePaymentLink(invoice, paymentSum);
  // If the code is for 20 and a change to the bill leaves 15 due, 15 is less than 20 and the view
  // closes without confirming a payment.
  usePaidByPhone(invoice, paymentSum, close);
  // The first request needs no press, so in practice the button serves to try again after a
  // failure. It stays disabled once there is a link, because each link could be paid.
  const button = {
    label: 'labels.everyPay.generateQR',
    disabled: payment.isWaiting || payment.isGenerating || !!payment.link,
    onPress: payment.generate,
  } as const;
  return (
    <PaymentFrame button={button} isRunning={payment.isGenerating} testID="everyPayQrView">
      <div className={styles.column}>
        <div className={styles.sum}>
          <TranslatedText value="labels.payment.paymentSum" accent="secondary" />
          <ThemedText type="title" size="2xl" fontWeight={700}>
            {moneyText(paymentSum)}
          </ThemedText>
        </div>
        <Code {...payment} />
      </div>
    </PaymentFrame>
  );
}

import { useState } from 'react';
import { RoundIconButton } from '@/components/buttons/RoundIconButton';
import { ThemedText } from '@/components/text/ThemedText';
import { TranslatedText } from '@/components/text/TranslatedText';
import { cx } from '@/components/theme/cx';
import { DeviceType, useDeviceType } from '@/components/theme/deviceType';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { FOR_MESSAGES } from '@/components/toaster/useMessagePlace';
import { moneyText } from '@/core/utils/money';
import { getInvoicePaidAmount, getToPaySum } from '@/features/invoice/rules/payments';
import { usePaidBill } from '../entry/paymentPage';
import { InvoiceInfoModal } from './InvoiceInfoModal';

const useStyles = makeThemedStyles(({ colors, sizing }, deviceType: DeviceType) => {
  const isMobile = deviceType === DeviceType.Mobile;
  const bar = { display: 'flex', alignItems: 'center', minWidth: 0 };
  return {
    header: { display: 'flex', flexShrink: 0, flexDirection: isMobile ? 'column' : 'row' },
    title: {
      ...bar,
      flex: isMobile ? 'none' : '0 0 40%',
      gap: sizing.spacing[40],
      padding: `${sizing.spacing[30]}px ${sizing.spacing[40]}px`,
      background: colors.backgroundColors.primaryDark,
    },
    heading: { flex: 1 },
    button: { borderColor: 'transparent', background: 'transparent', color: colors.font.white },
    resting: { opacity: 0.4 },
    sums: {
      ...bar,
      flex: isMobile ? 'none' : 1,
      justifyContent: 'space-between',
      gap: sizing.spacing[50],
      minHeight: isMobile ? 64 : 88,
      padding: `${sizing.spacing[25]}px ${sizing.spacing[60]}px`,
      background: colors.backgroundColors.primary,
    },
  };
});

interface SumProps {
  label: 'labels.payment.paid' | 'labels.payment.toPay' | 'labels.payment.total';
  sum: number;
  isLarge?: boolean;
}

function Sum({ label, sum, isLarge = false }: SumProps) {
  return (
    <div>
      <TranslatedText value={label} accent="white" size="sm" />
      <ThemedText
        type="title"
        size={isLarge ? '3xl' : 'lg'}
        fontWeight={700}
        lineHeight={1.2}
        accent="white"
        testID={`${label}-sum`}
      >
        {moneyText(sum)}
      </ThemedText>
    </div>
  );
}

interface HeaderProps {
  closeModal: () => void;
  closeDisabled?: boolean;
}

export function PaymentModalHeader({ closeModal, closeDisabled = false }: HeaderProps) {
  const deviceType = useDeviceType();
  const styles = useStyles(deviceType);
  const [isInfoShown, setInfoShown] = useState(false);
  const { invoice } = usePaidBill();
  const paid = getInvoicePaidAmount(invoice.payments);
  return (
    <header className={styles.header}>
      <div className={styles.title}>
        <RoundIconButton
          icon="arrow-back"
          label="labels.button.back"
          style={cx(styles.button, closeDisabled && styles.resting)}
          disabled={closeDisabled}
          onPress={closeModal}
        />
        <TranslatedText
          {...FOR_MESSAGES}
          as="h1"
          value="labels.payment.payment"
          type="title"
          size="xl"
          fontWeight={600}
          accent="white"
          style={styles.heading}
        />
        {deviceType === DeviceType.Mobile && (
          <RoundIconButton
            icon="info-outline"
            label="labels.invoice.invoiceInfo"
            style={styles.button}
            onPress={() => setInfoShown(true)}
          />
        )}
      </div>
      <div className={styles.sums}>
        {paid !== 0 && <Sum label="labels.payment.paid" sum={paid} />}
        {paid !== 0 && <Sum label="labels.payment.toPay" sum={getToPaySum(invoice)} isLarge />}
        <Sum label="labels.payment.total" sum={invoice.invoiceSum} isLarge={paid === 0} />
      </div>
      <InvoiceInfoModal isVisible={isInfoShown} onClose={() => setInfoShown(false)} />
    </header>
  );
}

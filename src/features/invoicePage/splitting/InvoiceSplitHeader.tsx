/*
 * Draws the header of the split screen, with the way back, the title and the ways to confirm. Each
 * way to confirm ends in onConfirm, with true when bills are to be printed as well. A waiter with
 * the right to print gets two buttons on a larger screen, but on a phone a single button that
 * opens a dialog with the same two choices.
 */
import { useState } from 'react';
import { Button } from '@/components/buttons/Button';
import { RoundIconButton } from '@/components/buttons/RoundIconButton';
import { ConfirmModal } from '@/components/dialogs/ConfirmModal';
import { TranslatedText } from '@/components/text/TranslatedText';
import { DeviceType, useDeviceType } from '@/components/theme/deviceType';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { useSelector } from '@/core/store/hooks';
import { selectRights } from '@/features/waiter/selectors';

const useStyles = makeThemedStyles(({ sizing }) => ({
  header: { display: 'flex', flexShrink: 0, alignItems: 'center', gap: sizing.spacing[30] },
  title: { flex: 1 },
}));

/**
 * The parent does the splitting and the printing; this header only reports the choice.
 * splitDisabled holds back the header's confirm buttons, while going back stays possible.
 */
interface InvoiceSplitHeaderProps {
  onRequestBack: () => void;
  splitDisabled: boolean;
  onConfirm: (prints: boolean) => unknown;
}

export function InvoiceSplitHeader({ onRequestBack, splitDisabled, onConfirm }: InvoiceSplitHeaderProps) {
  const styles = useStyles();
  const isMobile = useDeviceType() === DeviceType.Mobile;
  // The double negation turns a missing right into false, so without it printing is not offered on
  // any device.
  const mayPrint = useSelector((state) => !!selectRights(state).TempBill);
  // Set by the confirm button on a phone and set back only through the dialog's onClose.
  const [isAsking, setAsking] = useState(false);
  // Without the right to print there is nothing to ask, so a phone then confirms at once with
  // false, as the plain confirm button does on a larger screen.
  const asksFirst = isMobile && mayPrint;
  return (
    <header className={styles.header} data-testid="invoiceSplitHeader">
      <RoundIconButton
        type="flat"
        icon="arrow-back"
        label="labels.button.back"
        onPress={onRequestBack}
        testID="invoiceSplitHeaderBackButton"
      />
      <TranslatedText value="labels.splitInvoice.splitInvoice" as="h1" type="title" size="xl" style={styles.title} />
      {mayPrint && !isMobile && (
        <Button
          type="secondary"
          label="labels.splitInvoice.printAndConfirm"
          disabled={splitDisabled}
          onPress={() => onConfirm(true)}
          testID="labels.splitInvoice.printAndConfirm"
        />
      )}
      <Button
        label="labels.splitInvoice.confirm"
        disabled={splitDisabled}
        onPress={() => (asksFirst ? setAsking(true) : onConfirm(false))}
        testID="labels.splitInvoice.confirm"
      />
      <ConfirmModal
        visible={isAsking}
        size="small"
        alwaysShowClose
        title="labels.splitInvoice.splitInvoice"
        primaryButtonLabel="labels.splitInvoice.confirm"
        onPrimaryPress={() => onConfirm(false)}
        secondaryButtonLabel="labels.splitInvoice.printAndConfirm"
        onSecondaryPress={() => onConfirm(true)}
        onClose={() => setAsking(false)}
        testID="invoiceSplitHeaderModal"
      />
    </header>
  );
}

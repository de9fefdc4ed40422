import { useState } from 'react';
import { ActionButton } from '@/components/buttons/ActionButton';
import { ConfirmModal } from '@/components/dialogs/ConfirmModal';
import { FadeModal } from '@/components/dialogs/FadeModal';
import { DeviceType, useDeviceType } from '@/components/theme/deviceType';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { useSelector } from '@/core/store/hooks';
import type { Division } from '@/features/billing/regrouping/operations/splitBill';
import { withoutTakenOff } from '@/features/invoice/rules/rows';
import { selectInvoiceRows } from '@/features/invoice/selectors';
import { selectHasGuestNumbers } from '../guests/selectors';
import { guestOf } from '../rows/rules/rowEntries';
import { SplitScreen } from './SplitScreen';

const useStyles = makeThemedStyles(({ sizing }, isMobile: boolean) => ({
  choice: { display: 'flex', flexDirection: isMobile ? 'column' : 'row', gap: sizing.spacing[40] },
}));

interface InvoiceSplitModalProps {
  invoiceNo: number;
  onClose: () => void;
  splitInto: (division: Division) => Promise<void>;
}

/** "We pay separately": by guest where that is known, or row by row. */
export function InvoiceSplitModal({ invoiceNo, onClose, splitInto }: InvoiceSplitModalProps) {
  const styles = useStyles(useDeviceType() === DeviceType.Mobile);
  const hasGuests = useSelector(
    (state) =>
      selectHasGuestNumbers(state) &&
      new Set(withoutTakenOff(selectInvoiceRows(state, invoiceNo)).map(guestOf)).size > 1,
  );
  const [offersGuests] = useState(hasGuests);
  const [byGuest, choose] = useState<boolean | null>(offersGuests ? null : false);
  if (byGuest === null) {
    return (
      <ConfirmModal visible title="labels.splitInvoice.splitInvoice" alwaysShowClose onClose={onClose}>
        <div className={styles.choice}>
          <ActionButton
            buttonIconSource="people-outline"
            buttonLabel="labels.splitInvoice.splitByClients"
            handlePress={() => choose(true)}
          />
          <ActionButton
            buttonIconSource="format-list-bulleted"
            buttonLabel="labels.splitInvoice.splitByRows"
            handlePress={() => choose(false)}
          />
        </div>
      </ConfirmModal>
    );
  }
  return (
    <FadeModal visible onDismiss={onClose}>
      <SplitScreen
        byGuest={byGuest}
        onRequestBack={() => (offersGuests ? choose(null) : onClose())}
        split={splitInto}
      />
    </FadeModal>
  );
}

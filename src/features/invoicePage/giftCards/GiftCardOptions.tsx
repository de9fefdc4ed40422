/*
 * Shows the gift card dialog and decides which of its views is open: a spinner, the choice of what
 * to do, or one of three panels. The view is what the user or the scanner chose, or else follows
 * from the kinds of gift card that the shop has active. A barcode read before the numbered panel
 * is open leads there and is handed over as its starting number. The panels do the actual work and
 * close the dialog through onClose.
 */
import type { ReactNode } from 'react';
import { useState } from 'react';
import type { Choice } from '@/components/dialogs/ChoiceTiles';
import { ChoiceTiles } from '@/components/dialogs/ChoiceTiles';
import { ConfirmModal } from '@/components/dialogs/ConfirmModal';
import { Spinner } from '@/components/small/Spinner';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { useSelector } from '@/core/store/hooks';
import { showToaster } from '@/core/toaster/toaster';
import { useBarcodeScanner } from '@/features/devices/readers/useBarcodeScanner';
import { getSettledSum } from '@/features/invoice/rules/payments';
import { selectInvoice } from '@/features/invoice/selectors';
import type { PageOperations } from '../types';
import { GiftCardProductList } from './GiftCardProductList';
import { SendGiftCardSearch } from './SendGiftCardSearch';
import { useGiftCardKinds } from './useGiftCardKinds';
import { VoucherRedeemPanel } from './VoucherRedeemPanel';

type View = 'loading' | 'choice' | 'simple' | 'numbered' | 'send';

const useStyles = makeThemedStyles(({ sizing }) => ({
  loading: { display: 'flex', justifyContent: 'center', padding: sizing.spacing[60] },
}));

/** Where there is only one thing to do, nobody is asked what. */
function firstView({ isSimple, isNumbered, isSendable }: ReturnType<typeof useGiftCardKinds>): View {
  // Null means that the templates are still being looked up, so the number of possible choices is
  // not settled yet.
  if (isSendable === null) return 'loading';
  // Exactly one of the two kinds is active and nothing can be sent: simple true, numbered false
  // and sendable false open the simple list at once. With both or neither active, the choice is
  // shown.
  if (isSimple !== isNumbered && !isSendable) return isSimple ? 'simple' : 'numbered';
  return 'choice';
}

interface GiftCardOptionsProps extends Pick<PageOperations, 'addInvoiceRow' | 'handleUseNumberedGiftCard'> {
  invoiceNo: number;
  onClose: () => void;
}

/** A guest hands over a gift card, or wants one on the phone. */
export function GiftCardOptions({ invoiceNo, onClose, ...page }: GiftCardOptionsProps) {
  const styles = useStyles();
  const kinds = useGiftCardKinds();
  // Null until someone chooses. The first view is derived on each render and not stored here,
  // because a stored 'loading' would stay after the templates are known.
  const [chosen, choose] = useState<View | null>(null);
  const [scanned, setScanned] = useState('');
  const view = chosen ?? firstView(kinds);
  useBarcodeScanner((code) => {
    // They read it themselves.
    if (view === 'numbered' || view === 'send') return;
    // Without numbered cards there is no use for the code here, so the user is told and the list
    // stays open.
    if (view === 'simple' && !kinds.isNumbered) {
      showToaster('labels.invoice.scanIgnored', { type: 'error', i18nOptions: { barcode: code } });
      return;
    }
    // Set together with the view, because VoucherRedeemPanel looks at this number once, when it
    // opens.
    setScanned(code);
    choose('numbered');
  });
  // A bill that is not in the store counts as 0, which makes simple gift cards unusable.
  const sum = useSelector((state) => {
    const invoice = selectInvoice(state, invoiceNo);
    return invoice ? getSettledSum(invoice) : 0;
  });
  const isUsable = sum > 0;
  const refuse = () => showToaster('labels.giftCards.canNotUseSimpleGiftCard', { type: 'danger' });
  const choices: Choice[] = [];
  // Left out only where numbered cards are active and simple ones are not. A resting tile can
  // still be pressed, and then says why it cannot be used.
  if (kinds.isSimple || !kinds.isNumbered) {
    const onPress = isUsable ? () => choose('simple') : refuse;
    choices.push({ icon: 'card-giftcard', label: 'labels.giftCard', isResting: !isUsable, onPress });
  }
  choices.push({
    icon: 'ticket-confirmation-outline',
    label: 'labels.giftCards.numberedGiftCard',
    onPress: () => choose('numbered'),
  });
  if (kinds.isSendable) {
    choices.push({ icon: 'wallet-outline', label: 'labels.giftCards.sendGiftCard', onPress: () => choose('send') });
  }
  // Functions, so that only the open view is built; the Record type makes a new View without an
  // entry here a type error.
  const views: Record<View, () => ReactNode> = {
    loading: () => (
      <div className={styles.loading}>
        <Spinner size="large" />
      </div>
    ),
    choice: () => <ChoiceTiles choices={choices} />,
    // This can be the very first view, without passing the tile that refuses, so the list has to
    // know for itself whether there is something to pay.
    simple: () => <GiftCardProductList {...{ isUsable, onClose }} addInvoiceRow={page.addInvoiceRow} />,
    numbered: () => (
      <VoucherRedeemPanel
        {...{ invoiceNo, scanned, onClose }}
        handleUseNumberedGiftCard={page.handleUseNumberedGiftCard}
      />
    ),
    send: () => <SendGiftCardSearch onSent={onClose} />,
  };
  return (
    <ConfirmModal visible title="labels.giftCard" onClose={onClose} alwaysShowClose testID="giftCardModal">
      {views[view]()}
    </ConfirmModal>
  );
}

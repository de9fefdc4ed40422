import type { ReactNode } from 'react';
import { useState } from 'react';
import { ConfirmModal } from '@/components/dialogs/ConfirmModal';
import type { IconName } from '@/components/icons/glyphs';
import { Icon } from '@/components/icons/Icon';
import { Pressable } from '@/components/press/Pressable';
import { PRESSED } from '@/components/press/pressFeedback';
import { Spinner } from '@/components/small/Spinner';
import { TranslatedText } from '@/components/text/TranslatedText';
import { cx } from '@/components/theme/cx';
import { DeviceType, useDeviceType } from '@/components/theme/deviceType';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { useSelector } from '@/core/store/hooks';
import { showToaster } from '@/core/toaster/toaster';
import { selectInvoice } from '@/features/invoice/selectors';
import type { PlainTranslationKey } from '@/translations/key';
import type { PageOperations } from '../types';
import { GiftCardProductList } from './GiftCardProductList';
import { SendGiftCardSearch } from './SendGiftCardSearch';
import { useGiftCardKinds } from './useGiftCardKinds';
import { VoucherRedeemPanel } from './VoucherRedeemPanel';

type View = 'loading' | 'choice' | 'simple' | 'numbered' | 'send';

const useStyles = makeThemedStyles(({ colors, sizing }, isMobile: boolean) => ({
  options: { display: 'flex', flexDirection: isMobile ? 'column' : 'row', gap: sizing.spacing[40] },
  option: {
    display: 'flex',
    flexDirection: 'column',
    alignItems: 'center',
    justifyContent: 'center',
    flex: 1,
    gap: sizing.spacing[30],
    border: `1px solid ${colors.selection.border}`,
    borderRadius: sizing.borderRadius.md,
    minHeight: 120,
    padding: sizing.spacing[40],
    background: colors.selection.background,
    [PRESSED]: { borderColor: colors.selection.pressedBorder, background: colors.selection.pressedBackground },
  },
  resting: { opacity: 0.5 },
  loading: { display: 'flex', justifyContent: 'center', padding: sizing.spacing[60] },
}));

interface OptionProps {
  icon: IconName;
  label: PlainTranslationKey;
  isResting?: boolean;
  onPress: () => void;
}

function Option({ icon, label, isResting = false, onPress }: OptionProps) {
  const styles = useStyles(useDeviceType() === DeviceType.Mobile);
  return (
    <Pressable style={cx(styles.option, isResting && styles.resting)} onPress={onPress} testID={label}>
      <Icon name={icon} size={32} />
      <TranslatedText value={label} textAlign="center" fontWeight={600} />
    </Pressable>
  );
}

/** Where there is only one thing to do, nobody is asked what. */
function firstView({ isSimple, isNumbered, isSendable }: ReturnType<typeof useGiftCardKinds>): View {
  if (isSendable === null) return 'loading';
  if (isSimple !== isNumbered && !isSendable) return isSimple ? 'simple' : 'numbered';
  return 'choice';
}

interface GiftCardOptionsProps extends Pick<PageOperations, 'addInvoiceRow' | 'handleUseNumberedGiftCard'> {
  invoiceNo: number;
  onClose: () => void;
}

/** A guest hands over a gift card, or wants one on the phone. */
export function GiftCardOptions({ invoiceNo, onClose, ...page }: GiftCardOptionsProps) {
  const styles = useStyles(useDeviceType() === DeviceType.Mobile);
  const kinds = useGiftCardKinds();
  const [chosen, choose] = useState<View | null>(null);
  const sum = useSelector((state) => {
    const invoice = selectInvoice(state, invoiceNo);
    return invoice?.roundedSum ?? invoice?.invoiceSum ?? 0;
  });
  const isUsable = sum > 0;
  const refuse = () => showToaster('labels.giftCards.canNotUseSimpleGiftCard', { type: 'danger' });
  const views: Record<View, () => ReactNode> = {
    loading: () => (
      <div className={styles.loading}>
        <Spinner size="large" />
      </div>
    ),
    choice: () => (
      <div className={styles.options}>
        {(kinds.isSimple || !kinds.isNumbered) && (
          <Option
            icon="card-giftcard"
            label="labels.giftCard"
            isResting={!isUsable}
            onPress={isUsable ? () => choose('simple') : refuse}
          />
        )}
        <Option
          icon="ticket-confirmation-outline"
          label="labels.giftCards.numberedGiftCard"
          onPress={() => choose('numbered')}
        />
        {kinds.isSendable && (
          <Option icon="wallet-outline" label="labels.giftCards.sendGiftCard" onPress={() => choose('send')} />
        )}
      </div>
    ),
    simple: () => <GiftCardProductList {...{ isUsable, onClose }} addInvoiceRow={page.addInvoiceRow} />,
    numbered: () => (
      <VoucherRedeemPanel {...{ invoiceNo, onClose }} handleUseNumberedGiftCard={page.handleUseNumberedGiftCard} />
    ),
    send: () => <SendGiftCardSearch onSent={onClose} />,
  };
  return (
    <ConfirmModal visible title="labels.giftCard" onClose={onClose} alwaysShowClose testID="giftCardModal">
      {views[chosen ?? firstView(kinds)]()}
    </ConfirmModal>
  );
}

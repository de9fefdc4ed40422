import { useState } from 'react';
import { Button } from '@/components/buttons/Button';
import { Icon } from '@/components/icons/Icon';
import { TextInput } from '@/components/inputs/TextInput';
import { ThemedText } from '@/components/text/ThemedText';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { BarcodeScannerModal } from '@/features/devices/camera/BarcodeScannerModal';
import { useHasCamera } from '@/features/devices/camera/cameraAccess';
import type { PlainTranslationKey } from '@/translations/key';
import { useTranslate } from '@/translations/useTranslate';
import type { VoucherToSell } from '../../rules/vouchers';
import type { CloseStepProps } from '../closeSteps';
import { isNumberTyped } from '../giftCards';
import type { CardError } from '../numberCards';

const useStyles = makeThemedStyles(({ colors, sizing }) => ({
  cards: { display: 'flex', flexDirection: 'column', gap: sizing.spacing[30] },
  card: {
    display: 'flex',
    flexDirection: 'column',
    gap: sizing.spacing[20],
    border: `1px solid ${colors.border.light}`,
    borderRadius: sizing.borderRadius.md,
    padding: sizing.spacing[40],
  },
  line: { display: 'flex', alignItems: 'center', gap: sizing.spacing[20] },
}));

const ERRORS = {
  Voucher_VoucherNoMissing: 'labels.voucher.generationErrors.Voucher_VoucherNoMissing',
  Voucher_ProductMissing: 'labels.voucher.generationErrors.Voucher_ProductMissing',
  Voucher_ProductVoucherMissing: 'labels.voucher.generationErrors.Voucher_ProductVoucherMissing',
  Voucher_NotReusable: 'labels.voucher.generationErrors.Voucher_NotReusable',
} as const satisfies Record<string, PlainTranslationKey>;

const keyOf = ({ errorCode = '' }: CardError): PlainTranslationKey | undefined =>
  Object.hasOwn(ERRORS, errorCode) ? ERRORS[errorCode as keyof typeof ERRORS] : undefined;

interface CardProps {
  card: VoucherToSell;
  typed: string;
  issued: string | undefined;
  error: CardError | undefined;
  onType: (voucherNo: string) => void;
  scan: (() => void) | undefined;
}

function GiftCard({ card, typed, issued, error, onType, scan }: CardProps) {
  const styles = useStyles();
  const translate = useTranslate();
  const prefix = card.voucher.codePrefix ?? '';
  const isAsked = issued === undefined && isNumberTyped(card);
  const hasWrongPrefix = isAsked && typed !== '' && !typed.startsWith(prefix);
  const errorKey = error && keyOf(error);
  return (
    <section className={styles.card}>
      <div className={styles.line}>
        <Icon name="ticket-confirmation-outline" />
        <ThemedText fontWeight={600}>{card.product.productName}</ThemedText>
      </div>
      {error && <ThemedText accent="error">{errorKey ? translate(errorKey) : error.text}</ThemedText>}
      {hasWrongPrefix && (
        <ThemedText accent="error">{translate('labels.voucher.generationErrors.wrongPrefix', { prefix })}</ThemedText>
      )}
      {issued !== undefined && (
        <div className={styles.line}>
          <Icon name="barcode" />
          <ThemedText>{issued}</ThemedText>
        </div>
      )}
      {isAsked && (
        <TextInput
          label="labels.voucher.voucherNo"
          placeholder={prefix && `${prefix}...`}
          value={typed}
          onTextChange={(_name, text) => onType(text)}
          rightIcon={typed ? 'close' : scan && 'qr-code-scanner'}
          rightIconPress={typed ? () => onType('') : scan}
          testID={`voucherNo-${card.key}`}
        />
      )}
    </section>
  );
}

/** The gift cards that were sold, and the numbers they get. */
export function GiftCardsStep({ giftCards }: CloseStepProps) {
  const styles = useStyles();
  const hasCamera = useHasCamera();
  const [scanned, setScanned] = useState<string | null>(null);
  const { cards, lacking, typed, result, type, create, isRunning } = giftCards;
  const isWaiting = lacking.some((card) => isNumberTyped(card) && !typed[card.key]);
  return (
    <div className={styles.cards}>
      {cards.map((card) => (
        <GiftCard
          key={card.key}
          card={card}
          typed={typed[card.key] ?? ''}
          issued={lacking.includes(card) ? undefined : (result.numbers[card.key] ?? '')}
          error={result.errors[card.key]}
          onType={(voucherNo) => type(card.key, voucherNo)}
          scan={hasCamera ? () => setScanned(card.key) : undefined}
        />
      ))}
      {lacking.length > 0 && (
        <Button
          label="labels.voucher.createVouchers"
          loading={isRunning}
          disabled={isWaiting}
          onPress={create}
          testID="createVouchers"
        />
      )}
      <BarcodeScannerModal
        open={scanned !== null}
        onClose={() => setScanned(null)}
        onScan={(code) => {
          if (scanned) type(scanned, code);
          setScanned(null);
        }}
      />
    </div>
  );
}

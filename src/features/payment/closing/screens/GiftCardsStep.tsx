/*
 * Shows a block for each gift card sold, takes the numbers that are typed or scanned, and starts
 * the creation of the vouchers. Typed numbers, results and errors live in the giftCards prop; the
 * screen itself holds which card the scanner fills, which number is being sent, and which were
 * sent. While a card is in `lacking` it may show a field; once it leaves that list it shows its
 * issued number, with a send button if that number is sendable.
 */
import type { Ref } from 'react';
import { useRef, useState } from 'react';
import { Button } from '@/components/buttons/Button';
import { Icon } from '@/components/icons/Icon';
import type { TextBoxElement } from '@/components/inputs/TextBox';
import { TextInput } from '@/components/inputs/TextInput';
import { Badge } from '@/components/small/Badge';
import { ThemedText } from '@/components/text/ThemedText';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { useSelector } from '@/core/store/hooks';
import { BarcodeScannerModal } from '@/features/devices/camera/BarcodeScannerModal';
import { useHasCamera } from '@/features/devices/camera/cameraAccess';
import { SendGiftCardForm } from '@/features/vouchers/SendGiftCardForm';
import type { PlainTranslationKey } from '@/translations/key';
import { useTranslate } from '@/translations/useTranslate';
import type { VoucherToSell } from '../../rules/vouchers';
import type { CloseStepProps } from '../closeSteps';
import { isNumberTyped } from '../giftCards';
import type { CardError } from '../numberCards';
import { useSendableGiftCards } from '../useSendableGiftCards';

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

/**
 * `satisfies` checks that the values are real translation keys, while `as const` keeps their
 * literal types. A code that is not listed here is shown with the error's own text instead.
 */
const ERRORS = {
  Voucher_VoucherNoMissing: 'labels.voucher.generationErrors.Voucher_VoucherNoMissing',
  Voucher_ProductMissing: 'labels.voucher.generationErrors.Voucher_ProductMissing',
  Voucher_ProductVoucherMissing: 'labels.voucher.generationErrors.Voucher_ProductVoucherMissing',
  Voucher_NotReusable: 'labels.voucher.generationErrors.Voucher_NotReusable',
} as const satisfies Record<string, PlainTranslationKey>;

/**
 * Object.hasOwn keeps inherited names out: a plain lookup of "toString" would find a function. A
 * missing code becomes an empty string, finds nothing and gives undefined.
 */
const keyOf = ({ errorCode = '' }: CardError): PlainTranslationKey | undefined =>
  Object.hasOwn(ERRORS, errorCode) ? ERRORS[errorCode as keyof typeof ERRORS] : undefined;

interface CardProps {
  card: VoucherToSell;
  typed: string;
  /**
   * Undefined while the card still lacks a number; this decides between the field and the finished
   * number.
   */
  issued: string | undefined;
  error: CardError | undefined;
  onType: (voucherNo: string) => void;
  fieldRef: Ref<TextBoxElement>;
  /** The number is complete. */
  onTyped: () => void;
  /**
   * Missing without a camera; the empty field then has no icon, though a filled one still gets its
   * clear button.
   */
  scan: (() => void) | undefined;
  /** Missing when it can't go to a phone. */
  send: (() => void) | undefined;
  isSent: boolean;
}

function GiftCard({ card, typed, issued, error, onType, fieldRef, onTyped, scan, send, isSent }: CardProps) {
  const styles = useStyles();
  const translate = useTranslate();
  const isOnline = useSelector((state) => state.offline.online);
  const prefix = card.voucher.codePrefix ?? '';
  // Cards whose number isn't typed by hand get no field, even while they lack a number.
  const isAsked = issued === undefined && isNumberTyped(card);
  // An empty field is not yet wrong. With the prefix "GC", typing "G" shows the message and "GC1"
  // clears it; a card without a prefix passes with any text, since every string starts with an
  // empty one.
  const hasWrongPrefix = isAsked && typed !== '' && !typed.startsWith(prefix);
  const errorKey = error && keyOf(error);
  return (
    <section className={styles.card}>
      <div className={styles.line}>
        <Icon name="ticket-confirmation-outline" />
        <ThemedText fontWeight={600}>{card.product.productName}</ThemedText>
        {isSent && <Badge type="success" icon="check" label={translate('labels.giftCards.sent')} />}
      </div>
      {error && (
        <ThemedText textAlign="start" accent="error">
          {errorKey ? translate(errorKey) : error.text}
        </ThemedText>
      )}
      {hasWrongPrefix && (
        <ThemedText textAlign="start" accent="error">
          {translate('labels.voucher.generationErrors.wrongPrefix', { prefix })}
        </ThemedText>
      )}
      {issued !== undefined && (
        <div className={styles.line}>
          <Icon name="barcode" />
          <ThemedText>{issued}</ThemedText>
          {send && (
            <Button
              type="secondary"
              size="small"
              leftIcon="wallet-outline"
              label="labels.giftCards.sendGiftCard"
              disabled={!isOnline}
              onPress={send}
            />
          )}
        </div>
      )}
      {isAsked && (
        <TextInput
          label="labels.voucher.voucherNo"
          placeholder={prefix && `${prefix}...`}
          value={typed}
          onTextChange={(_name, text) => onType(text)}
          ref={fieldRef}
          selectTextOnFocus
          onSubmitEditing={onTyped}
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
  // The key of the card whose field the scanner will fill; null keeps the scanner closed.
  const [scanned, setScanned] = useState<string | null>(null);
  // A voucher number, not a card key as in `scanned`, because the form and the list of sent
  // numbers both go by number.
  const [sending, setSending] = useState<string | null>(null);
  const [sent, setSent] = useState<readonly string[]>([]);
  const sendable = useSendableGiftCards(giftCards);
  const { cards, lacking, typed, result, type, create, isRunning } = giftCards;
  const fields = useRef(new Map<string, TextBoxElement>());
  /** A scanner ends each number with Enter: the next one would be written behind it. */
  const goOnFrom = (key: string): void => {
    // Takes only the fields now on screen, in the order of `lacking`, so that issued cards and
    // those without a typed number are stepped over.
    const keys = lacking.filter(isNumberTyped).map((card) => card.key);
    // With the keys a and b, Enter in a finds index 1 and focuses b. Enter in b finds index 2,
    // which is undefined, so there is no next field and b loses the focus: a further scan is then
    // not written behind its number.
    const next = fields.current.get(keys[keys.indexOf(key) + 1] ?? '');
    if (next) next.focus();
    else fields.current.get(key)?.blur();
  };
  // Holds the create button back until each number that must be typed is there. Spaces alone count
  // as missing; cards whose number isn't typed don't hold it back.
  const isWaiting = lacking.some((card) => isNumberTyped(card) && !typed[card.key]?.trim());
  return (
    <div className={styles.cards}>
      {cards.map((card) => {
        const voucherNo = result.numbers[card.key] ?? '';
        return (
          <GiftCard
            key={card.key}
            card={card}
            typed={typed[card.key] ?? ''}
            issued={lacking.includes(card) ? undefined : voucherNo}
            error={result.errors[card.key]}
            onType={(number) => type(card.key, number)}
            fieldRef={(field) => {
              // React passes null when a field goes, and this skips it, so the old entry stays in
              // the map. goOnFrom picks the next field from the cards still lacking a number, so
              // it doesn't reach such an entry.
              if (field) fields.current.set(card.key, field);
            }}
            onTyped={() => goOnFrom(card.key)}
            scan={hasCamera ? () => setScanned(card.key) : undefined}
            send={sendable.includes(voucherNo) ? () => setSending(voucherNo) : undefined}
            isSent={sent.includes(voucherNo)}
          />
        );
      })}
      {lacking.length > 0 && (
        <Button
          label="labels.voucher.createVouchers"
          loading={isRunning}
          disabled={isWaiting}
          onPress={create}
          testID="createVouchers"
        />
      )}
      {sending && (
        <SendGiftCardForm
          voucherNo={sending}
          onClose={() => setSending(null)}
          onSent={() => {
            // Appends to the latest list rather than the one from this render, so an earlier
            // number isn't lost. `sending` still holds the number here, as this render's value
            // doesn't change when the next line closes the form.
            setSent((held) => [...held, sending]);
            setSending(null);
          }}
        />
      )}
      <BarcodeScannerModal
        open={scanned !== null}
        onClose={() => setScanned(null)}
        onScan={(code) => {
          // The scanned code goes the same way as typed text, into the card whose icon was
          // pressed. Only then is the key cleared, which closes the scanner.
          if (scanned) type(scanned, code);
          setScanned(null);
        }}
      />
    </div>
  );
}

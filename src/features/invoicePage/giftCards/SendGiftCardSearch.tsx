/*
 * Looks up a gift card by its number, shows what is known of it and opens a form that sends it to
 * a phone. useNumberSearch holds the search and its result; GiftCardSearch draws it, with the
 * facts of the found card inside. The send button opens the form only for an eligible card. Once
 * the card is sent, onSent tells the parent.
 */
import dayjs from 'dayjs';
import { useState } from 'react';
import { Button } from '@/components/buttons/Button';
import { ThemedText } from '@/components/text/ThemedText';
import { TranslatedText } from '@/components/text/TranslatedText';
import { DeviceType, useDeviceType } from '@/components/theme/deviceType';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { DATE_FORMAT } from '@/core/constants/formats';
import { useDispatch } from '@/core/store/hooks';
import { GiftCardSearch } from '@/features/vouchers/GiftCardSearch';
import { getGiftCardWalletPass } from '@/features/vouchers/operations/walletPass';
import { SendGiftCardForm } from '@/features/vouchers/SendGiftCardForm';
import type { GiftCardPass } from '@/features/vouchers/types';
import { useNumberSearch } from '@/features/vouchers/useNumberSearch';
import { GiftCardFrame } from './GiftCardFrame';

const useStyles = makeThemedStyles(({ sizing }, isMobile: boolean) => ({
  view: { display: 'flex', flexDirection: 'column', gap: sizing.spacing[40] },
  send: { alignSelf: isMobile ? 'stretch' : 'flex-end' },
}));

/**
 * An ineligible card shows exactly one reason: the message that came with it, printed as it is, or
 * a translated general one where there is none. An eligible card that already has a wallet pass
 * only gets a notice, and can be sent again.
 */
function PassFacts({ pass }: { pass: GiftCardPass }) {
  const { name, balanceLabel, balanceText, validUntil, isEligible, ineligibilityMessage, hasWalletPass } = pass;
  return (
    <GiftCardFrame>
      <ThemedText fontWeight={600}>{name}</ThemedText>
      <ThemedText>{`${balanceLabel}: ${balanceText}`}</ThemedText>
      {validUntil && (
        <TranslatedText
          value="labels.voucher.validTo"
          i18nOptions={{ date: dayjs(validUntil).format(DATE_FORMAT) }}
          accent="secondary"
        />
      )}
      {!isEligible && ineligibilityMessage && (
        <ThemedText textAlign="start" accent="error">
          {ineligibilityMessage}
        </ThemedText>
      )}
      {!isEligible && !ineligibilityMessage && (
        <TranslatedText value="labels.giftCards.giftCardNotSendable" accent="error" />
      )}
      {isEligible && hasWalletPass && <TranslatedText value="labels.giftCards.alreadyHasWalletPass" />}
    </GiftCardFrame>
  );
}

/** Finds a gift card that was sold before, to send it to a phone. */
export function SendGiftCardSearch({ onSent }: { onSent: () => void }) {
  const styles = useStyles(useDeviceType() === DeviceType.Mobile);
  const dispatch = useDispatch();
  // The search is handed the way to read a number, and the pass that comes back becomes its found
  // value.
  const search = useNumberSearch((voucherNo) => dispatch(getGiftCardWalletPass(voucherNo)));
  // Separate from the found pass, so that closing the form returns to the same search result.
  const [isSending, setSending] = useState(false);
  const pass = search.found;
  // The form needs both the wish to send and a found pass, because it takes its voucher number
  // from the pass. Closing it leaves this view open, while a finished sending is passed on to the
  // parent.
  return (
    <div className={styles.view}>
      <GiftCardSearch search={search}>{pass && <PassFacts pass={pass} />}</GiftCardSearch>
      <Button
        label="labels.giftCards.sendGiftCard"
        disabled={!pass?.isEligible}
        onPress={() => setSending(true)}
        style={styles.send}
      />
      {isSending && pass && (
        <SendGiftCardForm voucherNo={pass.voucherNo} onClose={() => setSending(false)} onSent={onSent} />
      )}
    </div>
  );
}

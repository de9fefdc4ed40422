/*
 * Asks for an address, a language and, for somebody else, a greeting, then mails a gift card's
 * wallet pass. `filledFor` proposes the first values from the store, and the form keeps its own
 * copy, which `change` merges edits into. On submit `greetingOf` trims the greeting, and `send`
 * mails the card, logs the outcome and answers with a boolean. Only `true` leads to `onSent`;
 * after a failure the form stays as it was filled.
 */
import { useState } from 'react';
import { ConfirmModal } from '@/components/dialogs/ConfirmModal';
import { DropdownSelect } from '@/components/inputs/DropdownSelect';
import { EmailInput } from '@/components/inputs/EmailInput';
import { isValidEmail } from '@/components/inputs/isValidEmail';
import { TextInput } from '@/components/inputs/TextInput';
import { LabelledSwitch } from '@/components/rows/LabelledSwitch';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { PosAction } from '@/core/constants/posActions';
import { useDispatch, useSelector } from '@/core/store/hooks';
import type { RootState } from '@/core/store/state';
import type { ThunkAction } from '@/core/store/thunk';
import { cardOf, fullName } from '@/features/clients/rules/client';
import { selectMaySeePersonalData } from '@/features/clients/selectors';
import { setting } from '@/features/config/settings';
import { addLog } from '@/features/logs/actions';
import { composeLog } from '@/features/logs/rules/composeLog';
import type { PlainTranslationKey } from '@/translations/key';
import { useTranslate } from '@/translations/useTranslate';
import { sendGiftCardWalletPass } from './operations/walletPass';
import type { GiftCardGreeting, GiftCardMail } from './types';

/**
 * These cap what the inputs accept; the one for the message is also shown to the user as a count,
 * such as `12/1000`.
 */
const LONGEST_EMAIL = 256;
const LONGEST_NAME = 100;
const LONGEST_MESSAGE = 1000;

interface SendGiftCardFormProps {
  voucherNo: string;
  onClose: () => void;
  onSent: () => void;
}

/**
 * What the form holds, untrimmed. The greeting fields stay here even while `isForOther` is off, so
 * flipping the switch back and forth loses none of their text.
 */
interface Filled extends GiftCardGreeting {
  email: string;
  languageCode: string;
  isForOther: boolean;
}

const useStyles = makeThemedStyles(({ sizing }) => ({
  form: { display: 'flex', flexDirection: 'column', gap: sizing.spacing[30] },
}));

/** The client on the bill is most likely who buys the card. */
function filledFor(state: RootState): Filled {
  // Mail and name are proposed only to a user who may see personal data. The language is taken
  // from the card regardless, and an empty code falls back to `nationalLang` as a missing one
  // does.
  const card = cardOf(state.clientCards.selectedClient);
  const known = card && selectMaySeePersonalData(state) ? card : null;
  return {
    email: known?.mail ?? '',
    languageCode: card?.languageCode || setting(state, 'nationalLang'),
    isForOther: false,
    recipientName: '',
    senderName: known ? fullName(known) : '',
    senderMessage: '',
  };
}

/**
 * Picks just the three greeting fields, which `isComplete` relies on: it demands that each value
 * in this object is filled.
 */
function greetingOf({ recipientName, senderName, senderMessage }: Filled): GiftCardGreeting {
  return {
    recipientName: recipientName.trim(),
    senderName: senderName.trim(),
    senderMessage: senderMessage.trim(),
  };
}

/**
 * The greeting counts only when the card is for somebody else. It is judged after trimming, so a
 * name of two blanks becomes an empty text and keeps the button disabled.
 */
const isComplete = (filled: Filled): boolean =>
  isValidEmail(filled.email) &&
  !!filled.languageCode &&
  (!filled.isForOther || Object.values(greetingOf(filled)).every(Boolean));

const send =
  (mail: GiftCardMail): ThunkAction<Promise<boolean>> =>
  async (dispatch) => {
    // Both outcomes become a boolean, so the log entry below is written after a failure too. The
    // error may end here because `sendGiftCardWalletPass` has already shown the user a toast about
    // it.
    const isSent = await dispatch(sendGiftCardWalletPass(mail)).then(
      () => true,
      () => false,
    );
    // The log tells the two kinds apart by the word `thirdParty` before the address; the line ends
    // in `OK` or `NOK`.
    const to = `${mail.thirdParty ? 'thirdParty ' : ''}${mail.email}`;
    const description = `giftCard ${mail.voucherNo} -> ${to} ${isSent ? 'OK' : 'NOK'}`;
    dispatch(addLog(composeLog(PosAction.walletPassEmailSent, { description })));
    return isSent;
  };

/** Sends a gift card to the phone of whoever bought it, or of somebody they give it to. It is there while it is open. */
export function SendGiftCardForm({ voucherNo, onClose, onSent }: SendGiftCardFormProps) {
  const styles = useStyles();
  const translate = useTranslate();
  const dispatch = useDispatch();
  const languages = useSelector((state) => state.clientCards.languages);
  const isOnline = useSelector((state) => state.offline.online);
  // Dispatching a thunk serves here to read the state without subscribing to it: a client selected
  // later doesn't overwrite what is being typed. `proposed` never changes afterwards, as the
  // switch needs its email to put it back.
  const [proposed] = useState(() => dispatch((_dispatch, getState) => filledFor(getState())));
  const [filled, setFilled] = useState(proposed);
  // Until the user types an address, the switch manages it: turning it on empties the field, since
  // the proposed one belongs to the client on the bill, and turning it off restores the proposal.
  const [isEmailTyped, setEmailTyped] = useState(false);
  const [isSending, setSending] = useState(false);
  const { email, languageCode, isForOther, recipientName, senderName, senderMessage } = filled;
  // Merges into the latest held values rather than those of this render, so changes made in quick
  // succession don't undo one another.
  const change = (fields: Partial<Filled>) => setFilled((held) => ({ ...held, ...fields }));
  // The label is translated here to get its asterisk, so the input is told not to translate it
  // again.
  const required = (key: PlainTranslationKey) => ({ label: `${translate(key)}*`, translateLabel: false }) as const;
  const submit = async (): Promise<void> => {
    setSending(true);
    // With the switch off nothing of the greeting is sent, even if its fields hold text such as
    // the proposed sender name. Whether `thirdParty` is there also tells the operation which kind
    // of mail it is.
    const thirdParty = isForOther ? greetingOf(filled) : undefined;
    const isSent = await dispatch(send({ voucherNo, email, languageCode, thirdParty }));
    // Reached after a failed mail too, because `send` answers `false` instead of rejecting; the
    // button then stops loading and the user can try again.
    setSending(false);
    if (isSent) onSent();
  };
  return (
    <ConfirmModal
      visible
      requireNetworkConnection
      title="labels.giftCards.sendGiftCardTitle"
      primaryButtonLabel="labels.giftCards.sendGiftCard"
      primaryButtonProps={{ loading: isSending }}
      primaryDisabled={!isComplete(filled) || !isOnline}
      onPrimaryPress={submit}
      secondaryButtonLabel="labels.button.cancel"
      onSecondaryPress={onClose}
      onClose={onClose}
      testID="sendGiftCard"
    >
      <div className={styles.form}>
        <LabelledSwitch
          label="labels.giftCards.sendToSomeoneElse"
          value={isForOther}
          disabled={isSending}
          onValueChange={(isOther) =>
            change({ isForOther: isOther, ...(isEmailTyped ? {} : { email: isOther ? '' : proposed.email }) })
          }
        />
        <EmailInput
          {...required(isForOther ? 'labels.giftCards.recipientEmail' : 'labels.clients.newFields.email')}
          value={email}
          onTextChange={(_property, typed) => {
            // Clearing the field counts as typing as well: from the first edit on, the switch
            // leaves the address alone.
            setEmailTyped(true);
            change({ email: typed });
          }}
          maxLength={LONGEST_EMAIL}
          testID="giftCardEmail"
        />
        {isForOther && (
          <>
            <TextInput
              {...required('labels.giftCards.recipientName')}
              value={recipientName}
              onTextChange={(_property, typed) => change({ recipientName: typed })}
              maxLength={LONGEST_NAME}
            />
            <TextInput
              {...required('labels.giftCards.senderName')}
              value={senderName}
              onTextChange={(_property, typed) => change({ senderName: typed })}
              maxLength={LONGEST_NAME}
            />
            <TextInput
              {...required('labels.giftCards.senderMessage')}
              value={senderMessage}
              onTextChange={(_property, typed) => change({ senderMessage: typed })}
              maxLength={LONGEST_MESSAGE}
              multiline
              hintMessage={`${senderMessage.length}/${LONGEST_MESSAGE}`}
            />
          </>
        )}
        <DropdownSelect
          options={languages}
          value={languageCode}
          handleSelect={(code) => change({ languageCode: code })}
          textInputProps={required('labels.clients.newFields.Language')}
        />
      </div>
    </ConfirmModal>
  );
}

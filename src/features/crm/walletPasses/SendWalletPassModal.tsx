/*
 * Collects an email address, a language and a kind of pass, and has the wallet pass mailed. The
 * fields start from the client's data, and `usePassTypes` supplies the kinds and usually the
 * choice as well. Each attempt is logged with its outcome, and only a successful one closes the
 * dialog. Sending stays disabled while the address is invalid, the language or kind is open, or
 * the till is offline.
 */
import { useState } from 'react';
import { ConfirmModal } from '@/components/dialogs/ConfirmModal';
import { DropdownSelect } from '@/components/inputs/DropdownSelect';
import { EmailInput } from '@/components/inputs/EmailInput';
import { isValidEmail } from '@/components/inputs/isValidEmail';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { PosAction } from '@/core/constants/posActions';
import { useDispatch, useSelector } from '@/core/store/hooks';
import { sendWalletPassEmail, WalletPassType } from '@/features/clients/operations/walletPasses';
import { useSetting } from '@/features/config/useSetting';
import { addLog } from '@/features/logs/actions';
import { composeLog } from '@/features/logs/rules/composeLog';
import { passName } from './passNames';
import { usePassTypes } from './usePassTypes';

interface SendWalletPassModalProps {
  clientCardId: number;
  clientEmail?: string;
  clientLanguage: string;
  onClose: () => void;
}

const useStyles = makeThemedStyles(({ sizing }) => ({
  form: { display: 'flex', flexDirection: 'column', gap: sizing.spacing[30] },
}));

/** Mails a client the card for their phone. It is there while it is open. */
export function SendWalletPassModal({
  clientCardId,
  clientEmail = '',
  clientLanguage,
  onClose,
}: SendWalletPassModalProps) {
  const styles = useStyles();
  const dispatch = useDispatch();
  const isOnline = useSelector((state) => state.offline.online);
  const languages = useSelector((state) => state.clientCards.languages);
  const nationalLang = useSetting('nationalLang');
  // The props only seed the fields. The parent mounts the dialog anew for each opening, so text
  // from a cancelled attempt does not come back.
  const [email, setEmail] = useState(clientEmail);
  // With `||` an empty language falls back to the national one too, which `??` would let through.
  const [languageCode, setLanguage] = useState(clientLanguage || nationalLang);
  // `chosen` is null while the kinds are being read, and after that for as long as several are on
  // offer and none is picked.
  const { types, chosen, choose } = usePassTypes();
  const send = async (): Promise<void> => {
    // The button is disabled while `chosen` is null, so the fallback mainly gives `passType` a
    // definite type.
    const passType = chosen ?? WalletPassType.loyalty;
    // The rejection is turned into false instead of being thrown, so that the log entry below is
    // written either way.
    const isSent = await dispatch(sendWalletPassEmail({ clientCardId, email, languageCode, passType })).then(
      () => true,
      // The user was told why.
      () => false,
    );
    const description = `${email} -> ${isSent ? 'OK' : 'NOK'}`;
    // The entry carries the client card's id in `quantity`; the description holds the address and
    // OK or NOK.
    dispatch(addLog(composeLog(PosAction.walletPassEmailSent, { description, quantity: clientCardId })));
    // After a failure the dialog keeps what was entered, ready for another try.
    if (isSent) onClose();
  };
  return (
    <ConfirmModal
      visible
      size="small"
      requireNetworkConnection
      title="labels.clients.sendWalletPass"
      primaryDisabled={!isValidEmail(email) || !languageCode || chosen === null || !isOnline}
      onPrimaryPress={send}
      secondaryButtonLabel="labels.button.cancel"
      onSecondaryPress={onClose}
      onClose={onClose}
      testID="sendWalletPassModal"
    >
      <div className={styles.form}>
        <EmailInput
          label="labels.clients.newFields.email"
          value={email}
          onTextChange={(_property, text) => setEmail(text)}
          testID="walletPassEmail"
        />
        <DropdownSelect
          options={languages}
          value={languageCode}
          handleSelect={setLanguage}
          textInputProps={{ label: 'labels.clients.newFields.Language' }}
        />
        {types.length > 1 && (
          <DropdownSelect
            options={types.map((type) => ({ value: type, label: passName(type) }))}
            value={chosen ?? undefined}
            handleSelect={choose}
            textInputProps={{ label: 'labels.clients.walletPassType' }}
          />
        )}
      </div>
    </ConfirmModal>
  );
}

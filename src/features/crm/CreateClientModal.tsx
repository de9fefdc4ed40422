/*
 * A form for a new client, private or business, who is saved for the given bill. One record holds
 * all that is entered: typing, a card held to the till's own reader, the card dialog and the
 * register button all pass through change, which merges into it. Saving checks the connection,
 * then the fields, and only then dispatches createClientOnce; the dialog closes when that
 * succeeds. A card of somebody already known skips the form and goes to take instead.
 */
import { useState } from 'react';
import { Button } from '@/components/buttons/Button';
import { SegmentButtons } from '@/components/controls/SegmentButtons';
import { ConfirmModal } from '@/components/dialogs/ConfirmModal';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { store } from '@/core/store/holder';
import { useDispatch, useSelector } from '@/core/store/hooks';
import { showToaster } from '@/core/toaster/toaster';
import { useIdCardReader } from '@/features/devices/readers/useIdCardReader';
import { ClientCardDataForm } from './form/ClientCardDataForm';
import { createClientOnce, newClient, newTries } from './form/createClientOnce';
import type { FormRecord } from './form/fieldValues';
import { refusalOf, toldBy } from './form/fieldValues';
import type { ClientType } from './form/useClientFields';
import { useClientFields } from './form/useClientFields';
import { ReadClientCardModal } from './reading/ReadClientCardModal';
import type { ClientOnCard } from './reading/readClientFromCard';
import { useHasCardReader, useHasOwnReader } from './reading/useCardReading';
import { RegisterButton } from './register/RegisterButton';
import { useClientSelection } from './useClientSelection';

interface CreateClientModalProps {
  invoiceNo: number;
  /**
   * Only the kind to begin with: the buttons in the dialog change it from then on.
   */
  clientType: ClientType;
  /** What a card says that nobody here has. */
  read?: ClientOnCard;
  onClose: () => void;
}

const useStyles = makeThemedStyles(({ sizing }) => ({
  content: { display: 'flex', flexDirection: 'column', alignItems: 'stretch', gap: sizing.spacing[40] },
  fill: { alignSelf: 'flex-start' },
}));

/**
 * The defaults of the kind come first and the card's data lie over them. A card fills in private
 * clients only, so for a business client read is ignored. The store is read once per call, and
 * later changes to it don't touch a form already begun.
 */
const beginning = (type: ClientType, read: ClientOnCard = {}): FormRecord => ({
  ...newClient(type, store.getState()),
  ...(type === 'private' ? toldBy({ ...read }) : {}),
});

const TYPES = [
  { value: 'private', label: 'labels.clients.clientCardTitle' },
  { value: 'business', label: 'labels.clients.businessClient' },
] as const;

/** Makes a new client, who comes onto the bill at once. It is there while it is open. */
export function CreateClientModal({ invoiceNo, onClose, ...opened }: CreateClientModalProps) {
  const styles = useStyles();
  const dispatch = useDispatch();
  const [clientType, setClientType] = useState(opened.clientType);
  const [record, setRecord] = useState(() => beginning(clientType, opened.read));
  const [showErrors, setShowErrors] = useState(false);
  const [isReading, setReading] = useState(false);
  const isOnline = useSelector((state) => state.offline.online);
  const hasReader = useHasCardReader() && clientType === 'private';
  const fields = useClientFields(clientType, record, false);
  // Held in state so that each press of save hands createClientOnce the same object. One made anew
  // at each render would tell it nothing of an earlier press.
  const [tries] = useState(newTries);
  const { take, question } = useClientSelection(invoiceNo);
  const change = (changed: FormRecord): void => {
    // Days that nobody sees any more would still end the card.
    const days = changed.useValidityPeriod === false ? { startTime: '', endTime: '' } : {};
    // Builds on the record as held, not as last drawn, so two changes in quick succession both
    // stay. The emptied days come last and win even over dates within the same change.
    setRecord((held) => ({ ...held, ...changed, ...days }));
  };
  // The till's own reader fills in the form directly, but not while the card dialog is open, which
  // deals with cards itself, nor for a business client.
  const isListening = useHasOwnReader() && clientType === 'private' && !isReading;
  useIdCardReader({ enabled: isListening, onCardRead: (read) => change(toldBy({ ...read })) });
  const save = async (): Promise<void> => {
    if (!isOnline) {
      showToaster('labels.networkNotAvailable', { type: 'error' });
      return;
    }
    // The first refusal stops the save before anything is sent, and from then on the form shows
    // its errors. The text is ready to be shown, unlike the key used above, so the toaster must
    // not translate it.
    const refusal = refusalOf(fields, record);
    if (refusal) {
      setShowErrors(true);
      showToaster(refusal, { type: 'error', disableTranslate: true });
      return;
    }
    // Without success the dialog stays open with all that was typed, ready for another press.
    if (await dispatch(createClientOnce(tries, clientType, record, invoiceNo))) onClose();
  };
  return (
    <ConfirmModal
      visible
      size="large"
      dismissable={false}
      title="labels.clients.addNewClient"
      onClose={onClose}
      requireNetworkConnection
      onPrimaryPress={save}
      primaryButtonLabel="labels.button.save"
      onSecondaryPress={onClose}
      secondaryButtonLabel="labels.button.cancel"
      testID="createClientModal"
    >
      <div className={styles.content}>
        <SegmentButtons
          buttons={TYPES}
          selectedButtonValue={clientType}
          onSelectButton={(type) => {
            setClientType(type);
            // The other kind has other fields, so the form begins anew: what was typed is dropped,
            // while the card given at opening is filled in again on the way back to private.
            setRecord(beginning(type, opened.read));
            setShowErrors(false);
          }}
        />
        {hasReader && (
          <Button
            type="secondary"
            leftIcon="card-account-details-outline"
            label="labels.clients.readDataFromCard"
            disabled={!isOnline}
            style={styles.fill}
            onPress={() => setReading(true)}
          />
        )}
        {clientType === 'business' && <RegisterButton record={record} onChange={change} style={styles.fill} />}
        <ClientCardDataForm fields={fields} record={record} onChange={change} showErrors={showErrors} />
      </div>
      {isReading && (
        <ReadClientCardModal
          onCancel={() => setReading(false)}
          // The guest is known already, and needs no second card.
          onFound={async (card) => {
            // The card dialog goes before the client is taken, so that it doesn't stand over the
            // question that useClientSelection may put here.
            setReading(false);
            if (await take(card)) onClose();
          }}
          onCreateNewClient={(read) => {
            // Only what the card tells is replaced; other fields keep what was typed.
            change(toldBy({ ...read }));
            setReading(false);
          }}
        />
      )}
      {question}
    </ConfirmModal>
  );
}

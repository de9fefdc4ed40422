import { dequal } from 'dequal/lite';
import { useEffect, useState } from 'react';
import { ConfirmModal } from '@/components/dialogs/ConfirmModal';
import { useRunGuard } from '@/components/hooks/useRunGuard';
import { Icon } from '@/components/icons/Icon';
import { NumberInput } from '@/components/inputs/NumberInput';
import { SelectableListItem } from '@/components/lists/SelectableListItem';
import { ThemedText } from '@/components/text/ThemedText';
import { TranslatedText } from '@/components/text/TranslatedText';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { messageOf } from '@/core/api/errors';
import { ClientCardUseType } from '@/core/constants/enums';
import { DECIMALS_TO_SHOW } from '@/core/constants/formats';
import { addPosErrorLog } from '@/core/log/appLogger';
import { store } from '@/core/store/holder';
import { useDispatch, useSelector } from '@/core/store/hooks';
import { showToaster } from '@/core/toaster/toaster';
import { moneyText } from '@/core/utils/money';
import { roundMoney } from '@/core/utils/numbers';
import { resetClientCards } from '@/features/clients/actions';
import { cardOf, fullName } from '@/features/clients/rules/client';
import type { ClientCard } from '@/features/clients/types';
import { ClientCardSearchModal } from '@/features/crm/ClientCardSearchModal';
import { getClientCardById } from '@/features/crm/operations/findCard';
import { closePayment } from '@/features/payment/actions';
import { selectPayment } from '@/features/payment/selectors';
import { terminalText } from '@/features/terminals/messages';
import { useAdyenCardReaderPreparation } from '@/features/terminals/sdk/cardReader/hooks';
import { selectActiveWaiter } from '@/features/waiter/selectors';
import { useTranslate } from '@/translations/useTranslate';
import { topUpCard } from './operations/topUpCard';
import type { TopUpWay } from './rules/offeredTypes';
import { topUpWays } from './rules/offeredTypes';

interface ClientCardTopUpModalProps {
  onClose: () => void;
  /** Without it the client is looked for first. */
  initialClientCardId?: number | null;
}

const useStyles = makeThemedStyles(({ colors, sizing }) => ({
  search: { display: 'flex', height: 'min(60vh, 560px)' },
  form: { display: 'flex', flexDirection: 'column', gap: sizing.spacing[30] },
  ways: { display: 'flex', flexDirection: 'column', gap: sizing.spacing[10] },
  error: { display: 'flex', alignItems: 'center', gap: sizing.spacing[20], color: colors.font.error },
}));

function Client({ client }: { client: ClientCard }) {
  const translate = useTranslate();
  const name = fullName(client);
  const balance = `${translate('labels.clients.newFields.balance')}: ${moneyText(client.balance)}`;
  return (
    <SelectableListItem
      selected
      disableInteractions
      title={name || (client.card ?? '')}
      subtitle={name ? (client.card ?? '') : ''}
      customRightIconRenderer={() => <ThemedText testID="cardBalance">{balance}</ThemedText>}
    />
  );
}

function Ways({ chosen, onChoose }: { chosen: TopUpWay | null; onChoose: (way: TopUpWay) => void }) {
  const styles = useStyles();
  useTranslate();
  const ways = useSelector(topUpWays, dequal);
  if (ways.length === 0)
    return <TranslatedText textAlign="start" value="labels.clients.topUpCardNoPaymentTypes" accent="error" />;
  return (
    <div className={styles.ways}>
      {ways.map((way) => (
        <SelectableListItem
          key={way.key}
          icon={way.icon}
          title={way.name}
          disabled={way.rests}
          selected={way.key === chosen?.key}
          onSelect={() => onChoose(way)}
        />
      ))}
    </div>
  );
}

function Refusal({ text }: { text: string }) {
  return (
    <div className={useStyles().error} role="alert">
      <Icon name="error-outline" />
      <ThemedText textAlign="start" accent="error">
        {text}
      </ThemedText>
    </div>
  );
}

/** Whose card is loaded: named by whoever opened the dialog, or looked for in it. */
function useChosenClient(initialClientCardId: number | null | undefined) {
  const dispatch = useDispatch();
  const [client, setClient] = useState<ClientCard | null>(() => {
    const held = cardOf(store.getState().clientCards.selectedClient);
    return held?.clientCardId === initialClientCardId ? held : null;
  });
  // The balance goes up while somebody looks at it.
  const held = useSelector(({ clientCards }) => cardOf(clientCards.selectedClient));
  useEffect(() => {
    if (initialClientCardId) {
      dispatch(getClientCardById(initialClientCardId)).then(setClient, (failure) => {
        void addPosErrorLog(`The card to be topped up was not read: ${messageOf(failure)}`);
      });
    }
    return () => {
      if (!initialClientCardId) dispatch(resetClientCards());
    };
  }, [dispatch, initialClientCardId]);
  const select = async (found: ClientCard): Promise<void> => {
    if (!found.clientCardId) return;
    if (found.cardUseType !== ClientCardUseType.CreditCard) {
      showToaster('labels.clients.topUpRequiresCreditCardType', { type: 'error' });
      return;
    }
    setClient(await dispatch(getClientCardById(found.clientCardId)).catch(() => found));
  };
  const shown = held?.clientCardId === client?.clientCardId ? held : client;
  return { client, shown: client && shown, select, forget: () => setClient(null) };
}

/** Puts money that a client pays now onto their card. It is there while it is open. */
export function ClientCardTopUpModal({ onClose, initialClientCardId }: ClientCardTopUpModalProps) {
  const styles = useStyles();
  const dispatch = useDispatch();
  useAdyenCardReaderPreparation();
  const { client, shown, select, forget } = useChosenClient(initialClientCardId);
  const [amountText, setAmount] = useState('');
  const [way, choose] = useState<TopUpWay | null>(null);
  const { run, isRunning } = useRunGuard();
  const isOnline = useSelector((state) => state.offline.online);
  const { error } = useSelector(selectPayment);
  const amount = roundMoney(Number.parseFloat(amountText) || 0);
  useEffect(() => () => void dispatch(closePayment()), [dispatch]);
  const goBack = (): void => {
    forget();
    choose(null);
    setAmount('');
  };
  const submit = async (): Promise<void> => {
    const user = selectActiveWaiter(store.getState());
    if (!client || !way || !user) return;
    const { paymentTypeId, name: paymentName, device } = way;
    const booked = await dispatch(topUpCard({ card: client, amount, paymentTypeId, paymentName, user, device })).catch(
      (failure) => {
        void addPosErrorLog(`Top-up of client card ${client.clientCardId}: ${messageOf(failure)}`);
        return 0;
      },
    );
    if (!booked) {
      showToaster('labels.clients.topUpCardFailed', { type: 'error' });
      return;
    }
    // It may be less than was asked for.
    showToaster('labels.clients.topUpCardSuccess', { type: 'success', subMessage: moneyText(booked) });
    onClose();
  };
  if (!client && !initialClientCardId) {
    return (
      <ConfirmModal
        visible
        dismissable={false}
        title="labels.clients.topUpCard"
        scrollContent={false}
        onSecondaryPress={onClose}
        secondaryButtonLabel="labels.button.cancel"
        testID="topUp"
      >
        <div className={styles.search}>
          <ClientCardSearchModal onClientSelect={select} />
        </div>
      </ConfirmModal>
    );
  }
  return (
    <ConfirmModal
      visible
      dismissable={false}
      title="labels.clients.topUpCard"
      requireNetworkConnection
      onPrimaryPress={() => run(submit)}
      primaryButtonLabel="labels.button.confirm"
      primaryDisabled={!isOnline || !client || !way || amount <= 0}
      primaryButtonProps={{ loading: isRunning }}
      onSecondaryPress={initialClientCardId ? onClose : goBack}
      secondaryButtonLabel={initialClientCardId ? 'labels.button.cancel' : 'labels.button.back'}
      secondaryDisabled={isRunning}
      testID="topUp"
    >
      <div className={styles.form}>
        {shown && <Client client={shown} />}
        <NumberInput
          label="labels.clients.topUpCardAmount"
          value={amountText}
          onTextChange={(_property, typed) => setAmount(typed)}
          allowNegative={false}
          toFixedDecimal={DECIMALS_TO_SHOW}
          disabled={isRunning}
          autoFocus
          testID="topUpAmount"
        />
        {error && !isRunning && <Refusal text={terminalText(error)} />}
        <TranslatedText value="labels.clients.topUpCardSelectPayment" as="h3" fontWeight={600} />
        <Ways chosen={way} onChoose={(chosen) => !isRunning && choose(chosen)} />
      </div>
    </ConfirmModal>
  );
}

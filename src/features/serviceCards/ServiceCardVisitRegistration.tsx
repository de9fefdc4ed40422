/*
 * Registers visits on a client's service card in two steps: a search for the client, then a choice
 * of card and number of visits. `clientCardId` decides the step, and a card that was already read
 * skips the search. The client's data is not kept here but read into the store, from where the
 * cards are worked out anew on each render. `useRegistration` checks for a ban, sends the visit
 * and reports the outcome; success closes the window, failure leaves it open and reads the client
 * again.
 */
import { useEffect, useState } from 'react';
import { ConfirmModal } from '@/components/dialogs/ConfirmModal';
import { useRunGuard } from '@/components/hooks/useRunGuard';
import { Spinner } from '@/components/small/Spinner';
import { ThemedText } from '@/components/text/ThemedText';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { PosAction } from '@/core/constants/posActions';
import { addPosErrorLog } from '@/core/log/appLogger';
import { useDispatch, useSelector } from '@/core/store/hooks';
import { showToaster } from '@/core/toaster/toaster';
import { resetClientCards } from '@/features/clients/actions';
import { cardOf, fullName } from '@/features/clients/rules/client';
import { getClientUseBan, getClientUseBanMessageParams } from '@/features/clients/rules/useBan';
import type { ClientCard } from '@/features/clients/types';
import { useSetting } from '@/features/config/useSetting';
import { ClientCardSearchModal } from '@/features/crm/ClientCardSearchModal';
import { getClientCardById } from '@/features/crm/operations/findCard';
import { addLog } from '@/features/logs/actions';
import { composeLog } from '@/features/logs/rules/composeLog';
import { isOfSameClient, readAgain, registerVisit, visitDesk } from './operations/registerVisit';
import { getServiceCardsWithValidity } from './rules/validity';
import { ServiceCardSelectPanel } from './ServiceCardSelectPanel';
import type { Visit } from './types';

const useStyles = makeThemedStyles({
  search: { display: 'flex', height: 'min(60vh, 560px)' },
  client: { marginBottom: 16 },
  waiting: { display: 'flex', justifyContent: 'center', padding: 40 },
});

interface ServiceCardVisitRegistrationProps {
  onClose: () => void;
  /** Whose card was read. */
  initialClientCardId?: number | null;
}

/** One press registers one visit, whatever becomes of its answer. */
function useRegistration(onRegistered: () => void) {
  const dispatch = useDispatch();
  const banHours = useSetting('clientUseBanHours');
  const { run, isRunning } = useRunGuard();
  const unanswered = useSelector(({ visits }) => visits.unanswered);
  // The desk counts as open exactly as long as the component using this hook is mounted; the
  // cleanup resets the mark however the window goes away.
  useEffect(() => {
    visitDesk().isOpen = true;
    return () => {
      visitDesk().isOpen = false;
    };
  }, []);

  const register = async (visit: Visit): Promise<void> => {
    const { client, card } = visit;
    // A visit that had no answer may be the very one that bans the client now.
    const isFree = card.repeats != null || isOfSameClient(visit, unanswered);
    // The ban concerns only cards without a limit. A card with 5 uses left skips it, and so does a
    // client whose earlier visit is still unanswered; otherwise the last use is compared with
    // `banHours`.
    const ban = isFree ? null : getClientUseBan(client.lastServiceCardUse, banHours);
    // Leaves before anything is dispatched, so a banned visit is not registered and the window
    // stays open.
    if (ban) {
      const i18nOptions = getClientUseBanMessageParams(ban);
      showToaster('labels.clients.clientCardUseBanned', { type: 'error', i18nOptions });
      return;
    }
    const registered = await dispatch(registerVisit(visit));
    if (registered) {
      // The number told to the user comes from the registration's result, not from the visit that
      // was passed in.
      const i18nOptions = { repeats: registered.times };
      showToaster('labels.serviceCards.registrationSuccessful', { type: 'success', i18nOptions });
      onRegistered();
      return;
    }
    showToaster('labels.serviceCards.registrationWasNotSuccessful', { type: 'error' });
    // Awaited inside the guarded run, so `isRunning` also covers this reading and the window stays
    // locked until it ends.
    await dispatch(readAgain(client));
  };
  return { isRunning, register: (visit: Visit) => run(() => register(visit)) };
}

/** A client comes in on a card that was paid before: finds them, and counts the visit. It is there while it is open. */
export function ServiceCardVisitRegistration({ onClose, initialClientCardId }: ServiceCardVisitRegistrationProps) {
  const styles = useStyles();
  const dispatch = useDispatch();
  const [clientCardId, setClientCardId] = useState(initialClientCardId ?? null);
  // True only if the window was opened with a card to read. It separates "still reading" from
  // "nothing found", which both have no client.
  const [isReading, setReading] = useState(!!initialClientCardId);
  const [cardId, setCardId] = useState<number | null>(null);
  const [repeats, setRepeats] = useState('1');
  const { isRunning, register } = useRegistration(onClose);
  const isOnline = useSelector((state) => state.offline.online);
  const selected = useSelector((state) => cardOf(state.clientCards.selectedClient));
  const products = useSelector((state) => state.products.products);
  // The store may hold another client than the one chosen here, so the ids must match before any
  // of the data is shown.
  const client = selected?.clientCardId === clientCardId ? selected : null;
  const cards = getServiceCardsWithValidity(client?.serviceCards ?? [], products);
  // Looked up by id on each render, so after a new reading the limit below is checked against the
  // card's current data.
  const card = cards.find((each) => each.cardId === cardId);
  // Clears the client from the store when the window goes away.
  useEffect(() => () => void dispatch(resetClientCards()), [dispatch]);
  useEffect(() => {
    if (!initialClientCardId) return;
    // `complain` logs a failure and lets the promise resolve, so the next step ends the spinner in
    // either case. After a failure the panel appears without cards.
    const done = dispatch(getClientCardById(initialClientCardId)).catch(complain);
    void done.then(() => setReading(false));
  }, [dispatch, initialClientCardId]);

  const choose = async ({ clientCardId: chosen }: ClientCard, isByHand: boolean): Promise<void> => {
    if (!chosen) return;
    // Only a choice by hand is logged, and before the card is read, so the entry doesn't depend on
    // that reading.
    if (isByHand) {
      const fields = { description: 'Loyal client selected manually', actionSum: chosen };
      dispatch(addLog(composeLog(PosAction.manualSelectionOfClientCard, fields)));
    }
    // Read first, then switch the step. The other way round, the panel would say that there are no
    // cards until the answer came, since `isReading` is false after a search.
    await dispatch(getClientCardById(chosen));
    setClientCardId(chosen);
  };
  // Resets the card and the count along with the client, so that the next client doesn't start
  // with them. It leads to the search even if the window was opened with a card.
  const goBack = (): void => {
    setClientCardId(null);
    setCardId(null);
    setRepeats('1');
  };
  const times = Number(repeats);
  // With 3 uses left, "3" is possible and "4" is not; an empty input counts as 0 and is refused. A
  // card without a limit takes any number above 0.
  const isPossible = !!card && times > 0 && (card.repeats == null || times <= card.repeats);
  const submit = async (): Promise<void> => {
    if (client && card && isPossible) await register({ client, card, times });
  };
  if (clientCardId === null) {
    return (
      <ConfirmModal
        visible
        title="labels.serviceCards.registerVisit"
        scrollContent={false}
        onClose={onClose}
        onSecondaryPress={onClose}
        secondaryButtonLabel="labels.posActions.cancel"
        testID="visitRegistration"
      >
        <div className={styles.search}>
          <ClientCardSearchModal onClientSelect={choose} />
        </div>
      </ConfirmModal>
    );
  }
  // During a registration neither closing nor going back is offered, so the window stays until the
  // outcome has been handled.
  return (
    <ConfirmModal
      visible
      title="labels.serviceCards.registerVisit"
      requireNetworkConnection
      onClose={isRunning ? undefined : onClose}
      onPrimaryPress={submit}
      primaryButtonLabel="labels.serviceCards.register"
      primaryDisabled={!isPossible || !isOnline}
      primaryButtonProps={{ loading: isRunning }}
      onSecondaryPress={goBack}
      secondaryButtonLabel="labels.button.back"
      secondaryDisabled={isRunning}
      testID="visitRegistration"
    >
      {client && (
        <ThemedText as="p" size="lg" fontWeight={600} style={styles.client}>
          {fullName(client) || client.card}
        </ThemedText>
      )}
      {client || !isReading ? (
        <ServiceCardSelectPanel
          cards={cards}
          selectedCardId={card?.cardId ?? null}
          repeats={repeats}
          isPending={isRunning}
          onSelect={(chosen) => setCardId(chosen.cardId)}
          onRepeats={setRepeats}
        />
      ) : (
        <div className={styles.waiting}>
          <Spinner size="large" />
        </div>
      )}
    </ConfirmModal>
  );
}

/**
 * Returns nothing, so a `catch` that uses it turns the failure into a normal end. It may stand
 * below its use because the effect runs after the module has loaded.
 */
const complain = (error: unknown): void => void addPosErrorLog(`The card of a visitor was not read: ${error}`);

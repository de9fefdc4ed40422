/*
 * Gives the two dialog steps of a service card sale: whose card the visits go on, and for which
 * days. The first puts the loaded client into the shared answers and moves on by itself. The
 * second takes that client, or else the one selected at the till, and works out the period on each
 * render from a chosen start or the first available one. An effect reports the start and whether
 * it can be sold, which needs a client, a connection and a period that fits the cards already
 * held.
 */
import dayjs from 'dayjs';
import { useEffect, useMemo, useState } from 'react';
import { SelectableListItem } from '@/components/lists/SelectableListItem';
import { ServiceCardPeriodInputs } from '@/components/pickers/ServiceCardPeriodInputs';
import { ThemedText } from '@/components/text/ThemedText';
import { TranslatedText } from '@/components/text/TranslatedText';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { DATE_FORMAT } from '@/core/constants/formats';
import { PosAction } from '@/core/constants/posActions';
import { useDispatch, useSelector } from '@/core/store/hooks';
import { showToaster } from '@/core/toaster/toaster';
import { cardOf, fullName, isUsableHere } from '@/features/clients/rules/client';
import { selectMaySeePersonalData } from '@/features/clients/selectors';
import type { ClientCard } from '@/features/clients/types';
import { ClientCardSearchModal } from '@/features/crm/ClientCardSearchModal';
import { getClientCardById } from '@/features/crm/operations/findCard';
import { addLog } from '@/features/logs/actions';
import { composeLog } from '@/features/logs/rules/composeLog';
import {
  daysLater,
  getFirstAvailableStartDate,
  serviceCardSaleDateValid,
} from '@/features/serviceCards/rules/salePeriod';
import { getServiceCardsWithValidity } from '@/features/serviceCards/rules/validity';
import { ServiceCardUsageItem } from '@/features/serviceCards/ServiceCardUsageItem';
import type { StepProps } from './steps';

const useStyles = makeThemedStyles(({ sizing }) => ({
  search: { display: 'flex', height: 'min(50vh, 480px)' },
  step: { display: 'flex', flexDirection: 'column', gap: sizing.spacing[30] },
}));

/** Whose card the visits go on. */
export function ClientStep({ request, answers, answer, goOn }: StepProps) {
  const styles = useStyles();
  const dispatch = useDispatch();
  const choose = async (found: ClientCard, isByHand: boolean): Promise<void> => {
    // Without an id the card can't be loaded, and without a use type it can't be judged, so such a
    // pick is ignored.
    if (!found.clientCardId || !found.cardUseType) return;
    if (!isUsableHere(found)) {
      showToaster('labels.clients.clientCardUseTypeNotSupported', { type: 'danger' });
      return;
    }
    if (isByHand) {
      // Logged before the card is loaded, so a choice by hand is on record even if loading then
      // fails.
      const fields = { description: 'Loyal client selected manually', actionSum: found.clientCardId };
      dispatch(addLog(composeLog(PosAction.manualSelectionOfClientCard, { ...fields, invoice: request.invoiceNo })));
    }
    // The search result serves only to find the card; the answer is what is loaded by its id. If
    // loading throws, the step stays where it is.
    const client = await dispatch(getClientCardById(found.clientCardId));
    answer(() => ({ client }));
    goOn();
  };
  return (
    <div className={styles.search}>
      <ClientCardSearchModal onClientSelect={choose} selectedClientId={answers.client?.clientCardId} />
    </div>
  );
}

/**
 * The birth date needs the right to see personal data; without it the subtitle stays undefined.
 * Name and card number don't depend on that right here.
 */
function Buyer({ client }: { client: ClientCard }) {
  const maySeeAll = useSelector(selectMaySeePersonalData);
  const born = maySeeAll && client.birthDate ? dayjs(client.birthDate).format(DATE_FORMAT) : undefined;
  return (
    <SelectableListItem
      disableInteractions
      title={fullName(client)}
      subtitle={born}
      customRightIconRenderer={() => <ThemedText>{client.card}</ThemedText>}
      testID="selectedClient"
    />
  );
}

/** For which days the card is sold; the client may have one of its kind already. */
export function ServiceCardSaleStep({ request, answers, answer }: StepProps) {
  const styles = useStyles();
  const { product } = request;
  const { days } = product;
  const products = useSelector((state) => state.products.products);
  const isOnline = useSelector((state) => state.offline.online);
  // The same fallback as in the modal's `buyerOf`, so the client shown is the one who gets the
  // visits.
  const atTill = useSelector((state) => cardOf(state.clientCards.selectedClient));
  const client = answers.client ?? atTill;
  const held = client?.serviceCards;
  // The empty list is made inside the memo: made outside, it would be a new array on each render
  // and defeat the memo.
  const cards = useMemo(() => getServiceCardsWithValidity(held ?? [], products, true), [held, products]);
  // Stays null until a date is changed, so the suggested start follows the client's cards until
  // then.
  const [chosen, setStart] = useState<Date | null>(null);
  const start = chosen ?? getFirstAvailableStartDate(product, cards);
  const end = start && days ? daysLater(start, days) : null;
  // Without a start or an end there is no period to check, so it counts as free.
  const isFree = !start || !end || serviceCardSaleDateValid(product, cards, { start, end });
  // Text compares by value in the effect's dependencies. A Date made anew on each render would
  // fire the effect each time, and its answer would cause the next render.
  const startText = start ? dayjs(start).format() : null;
  const isPeriodValid = isFree && isOnline && !!client;
  // biome-ignore lint/correctness/useExhaustiveDependencies: told when it changes
  useEffect(() => {
    // Runs after the first render too, so a suggested start that nobody touches still reaches the
    // answers.
    answer(() => ({ startDate: startText, isPeriodValid }));
  }, [startText, isPeriodValid]);
  // Comes after the effect, which has then reported the period as not valid.
  if (!client) return null;
  // A new start is cut to the beginning of its day. A new end moves the start instead: with 30
  // days, the start becomes the end minus 30, so the length stays the product's.
  return (
    <div className={styles.step}>
      <Buyer client={client} />
      {start && end && days && (
        <ServiceCardPeriodInputs
          startDate={start}
          endDate={end}
          onDateChange={(changed, date) =>
            setStart(changed === 'startDate' ? dayjs(date).startOf('day').toDate() : daysLater(new Date(date), -days))
          }
        />
      )}
      {!isFree && <TranslatedText textAlign="start" value="labels.serviceCards.invalidPeriod" accent="error" />}
      {!isOnline && <TranslatedText value="labels.networkNotAvailable" accent="error" />}
      <TranslatedText
        value={cards.length > 0 ? 'labels.serviceCards.existingServiceCards' : 'labels.serviceCards.noServiceCards'}
        as="h3"
        fontWeight={600}
      />
      <ServiceCardUsageItem cards={cards} />
    </div>
  );
}

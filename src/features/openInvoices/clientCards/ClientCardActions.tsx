/*
 * Offers one button for registering visits and topping up client cards, and opens the dialog that
 * belongs to the choice. A press goes through act, which asks first when both are possible; a card
 * that is read goes through welcome, straight to the visit dialog. The state dialog says which of
 * the two is open and visitor whose card it starts with, and close empties both.
 */
import type { ComponentType } from 'react';
import { useState } from 'react';
import { Button } from '@/components/buttons/Button';
import { RoundIconButton } from '@/components/buttons/RoundIconButton';
import { useLaterCode } from '@/components/hooks/useLaterCode';
import { useSelector } from '@/core/store/hooks';
import type { LaterCode } from '@/core/utils/laterCode';
import { laterCode } from '@/core/utils/laterCode';
import { areServiceCardsEnabled } from '@/features/serviceCards/selectors';
import { selectMayTopUp } from '@/features/topUps/selectors';
import { CardReads } from './CardReads';
import { ClientCardActionModal } from './ClientCardActionModal';

/**
 * Both dialogs have to accept these props, since Dialog hands them on without knowing which one it
 * draws. The card id is null when a button opened the dialog.
 */
interface ClientCardDialog {
  onClose: () => void;
  initialClientCardId?: number | null;
}

/**
 * The keys are also the values of the dialog state, so a further dialog needs only an entry here
 * and something that sets its name. The imports stand inside functions, which keeps the dialogs
 * out of the code loaded with this button.
 */
const dialogs: Record<'visit' | 'topUp', LaterCode<ComponentType<ClientCardDialog>>> = {
  visit: laterCode(
    async () => (await import('@/features/serviceCards/ServiceCardVisitRegistration')).ServiceCardVisitRegistration,
  ),
  topUp: laterCode(async () => (await import('@/features/topUps/ClientCardTopUpModal')).ClientCardTopUpModal),
};

function Dialog({ name, ...dialog }: ClientCardDialog & { name: keyof typeof dialogs }) {
  const Content = useLaterCode(dialogs[name], dialog.onClose);
  // Nothing is drawn as long as there is no Content yet. The name was taken out of the props
  // above, so the dialog does not receive it.
  return Content && <Content {...dialog} />;
}

interface ClientCardActionsProps {
  /** On a phone it floats over the list, and is never disabled. */
  isFloating?: boolean;
}

/** Visits on service cards, and money on clients' cards: neither needs a bill. */
export function ClientCardActions({ isFloating = false }: ClientCardActionsProps) {
  const hasVisits = useSelector(areServiceCardsEnabled);
  const hasTopUps = useSelector(selectMayTopUp);
  const isOnline = useSelector((state) => state.offline.online);
  const [isChoosing, setChoosing] = useState(false);
  const [dialog, setDialog] = useState<keyof typeof dialogs | null>(null);
  const [visitor, setVisitor] = useState<number | null>(null);
  // This return has to stay below the hooks, because React needs the same hooks in the same order
  // when the permissions change.
  if (!hasVisits && !hasTopUps) return null;
  const act = (): void => {
    if (hasVisits && hasTopUps) setChoosing(true);
    else setDialog(hasVisits ? 'visit' : 'topUp');
  };
  // The visitor goes together with the dialog; otherwise the next dialog opened by the button
  // would start with the card of the client before.
  const close = (): void => {
    setDialog(null);
    setVisitor(null);
  };
  // A card read skips the choice, even where top-ups are possible too.
  const welcome = (clientCardId: number): void => {
    if (dialog) return;
    setVisitor(clientCardId);
    setDialog('visit');
  };
  const press = { onPress: act, disabled: !isOnline && !isFloating };
  const button = () => {
    // The round button stands for both actions, or for whichever one there is while it floats. The
    // cash icon therefore shows only on a floating button without visits.
    if (isFloating || (hasVisits && hasTopUps)) {
      const icon = hasVisits ? 'person-add' : 'cash-plus';
      return (
        <RoundIconButton {...press} icon={icon} label="labels.clients.cardActionTitle" testID="cardActionComboButton" />
      );
    }
    return hasVisits ? (
      <Button {...press} type="secondary" label="labels.serviceCards.register" testID="serviceCardRegistrationButton" />
    ) : (
      <Button {...press} type="secondary" label="labels.clients.topUpCard" testID="topUpCardButton" />
    );
  };
  // The readers are listened to only where there are visits and while neither dialog is open. With
  // top-ups alone, a card held to a reader does nothing here.
  return (
    <>
      {button()}
      {hasVisits && !dialog && <CardReads onVisitor={welcome} />}
      {isChoosing && (
        <ClientCardActionModal
          onClose={() => setChoosing(false)}
          onRegisterServiceCard={() => setDialog('visit')}
          onLoadCard={() => setDialog('topUp')}
        />
      )}
      {dialog && <Dialog name={dialog} onClose={close} initialClientCardId={visitor} />}
    </>
  );
}

/*
 * Confirms that an order is to be declined and collects a reason where the platform has a list of
 * them. The reasons depend on the order's platform; without any the dropdown is left out and an
 * empty reason is passed on. The dialog sends nothing itself: decline gets the reason and does the
 * rest.
 */
import { useState } from 'react';
import { ConfirmModal } from '@/components/dialogs/ConfirmModal';
import { DropdownSelect } from '@/components/inputs/DropdownSelect';
import type { DeclineReason } from '@/features/webOrders/rules/declineReasons';
import { GRUBTECH_REJECTION_REASONS, URBAN_PIPER_REJECTION_RESONS } from '@/features/webOrders/rules/declineReasons';
import { OrderDeliveryPlatform } from '@/features/webOrders/rules/deliveryPlatforms';
import type { WebOrder } from '@/features/webOrders/types';

function reasonsFor({ deliveryPlatform, deliveryBy }: WebOrder): readonly DeclineReason[] {
  if (deliveryPlatform === OrderDeliveryPlatform.GRUBTECH) return GRUBTECH_REJECTION_REASONS;
  if (deliveryPlatform !== OrderDeliveryPlatform.URBAN_PIPER) return [];
  // Reasons that require self-delivery are offered only if deliveryBy is 'self'; the others are
  // offered for every order of this platform.
  return URBAN_PIPER_REJECTION_RESONS.filter(
    ({ selfDeliveryRequired }) => !selfDeliveryRequired || deliveryBy === 'self',
  );
}

interface DeclineProps {
  order: WebOrder;
  onClose: () => void;
  /** Gets the reason as the platform wants to hear it; empty without one. */
  decline: (reason: string) => void;
}

export function DeclineOrderModal({ order, onClose, decline }: DeclineProps) {
  // Empty until one is chosen. Urban Piper orders can't be declined in that state, while Grubtech
  // orders can, although they have a list too.
  const [reason, setReason] = useState('');
  const reasons = reasonsFor(order);
  return (
    <ConfirmModal
      visible
      title="labels.webOrders.confirmDecline"
      primaryButtonLabel="labels.button.continue"
      primaryButtonProps={{ type: 'errorPrimary' }}
      primaryDisabled={order.deliveryPlatform === OrderDeliveryPlatform.URBAN_PIPER && !reason}
      onPrimaryPress={() => decline(reason)}
      secondaryButtonLabel="labels.button.cancel"
      onSecondaryPress={onClose}
      onClose={onClose}
    >
      {reasons.length > 0 && (
        <DropdownSelect
          translateOptions
          options={reasons}
          value={reason}
          handleSelect={setReason}
          textInputProps={{ label: 'labels.webOrders.declineReasonTitle' }}
          testID="declineReason"
        />
      )}
    </ConfirmModal>
  );
}

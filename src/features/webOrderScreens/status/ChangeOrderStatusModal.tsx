/*
 * Lets staff set an order's status by hand, from the choices that statusChoices allows for it. The
 * order is looked up in the store by id on each change, so the choices follow its current state.
 * The dialog closes after a successful update or when the order is no longer in the store.
 */
import { useEffect, useState } from 'react';
import { ConfirmModal } from '@/components/dialogs/ConfirmModal';
import { DropdownSelect } from '@/components/inputs/DropdownSelect';
import { TranslatedText } from '@/components/text/TranslatedText';
import { useDispatch, useSelector } from '@/core/store/hooks';
import { forceUpdateOrderStatus } from '@/features/orderDesk/operations/forceStatus';
import { selectWebOrders } from '@/features/webOrders/selectors';
import { statusChoices } from './statusChoices';

interface ChangeProps {
  orderId: number;
  onClose: () => void;
}

/** For an order that has fallen behind what its platform says. */
export function ChangeOrderStatusModal({ orderId, onClose }: ChangeProps) {
  const dispatch = useDispatch();
  const order = useSelector((state) => selectWebOrders(state).find((each) => each.orderId === orderId));
  const [chosen, choose] = useState<number | null>(null);
  // Reduced to a flag so that the effect runs when the order disappears, not at each change to it.
  const isGone = !order;
  // Closing informs the parent and so belongs in an effect, not in rendering. Until the parent
  // reacts, the return below draws nothing.
  useEffect(() => {
    if (isGone) onClose();
  }, [isGone, onClose]);
  if (!order) return null;
  const choices = statusChoices(order);
  // The choice counts only while it is still on offer. If the order moves on and its choices no
  // longer contain the chosen status, this is undefined, the dropdown is empty and confirming is
  // disabled.
  const status = choices.find((each) => each === chosen);
  const change = async () => {
    // Also narrows the type, so that the update below gets a number.
    if (status === undefined) return;
    // It has told of a failure; the dialog stays for another try.
    await dispatch(forceUpdateOrderStatus(order, status)).then(onClose, () => {});
  };
  return (
    <ConfirmModal
      visible
      requireNetworkConnection
      title="labels.webOrders.changeOrderStatusTitle"
      primaryButtonLabel="labels.button.confirm"
      primaryDisabled={status === undefined}
      onPrimaryPress={change}
      secondaryButtonLabel="labels.button.cancel"
      onSecondaryPress={onClose}
      onClose={onClose}
    >
      <TranslatedText value="labels.webOrders.changeOrderStatusDescription" textAlign="center" />
      <TranslatedText
        value="labels.webOrders.unconfirmedOrderStatusChangeWarning"
        textAlign="center"
        fontWeight={800}
      />
      <DropdownSelect
        translateOptions
        options={choices.map((value) => ({ value, label: `labels.webOrders.orderStatus.${value}` as const }))}
        value={status}
        handleSelect={choose}
        textInputProps={{ label: 'labels.webOrders.orderInfo.deliveryStatus' }}
        testID="orderStatusChoice"
      />
    </ConfirmModal>
  );
}

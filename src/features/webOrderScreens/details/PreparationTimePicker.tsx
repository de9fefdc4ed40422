/*
 * Shows the minutes left until an order's delivery time and lets staff move that time. A press
 * opens a menu of minutes; its last entry opens a date and time picker instead. Both ways end in
 * `change`, which closes whatever is open and sends the new time, so failures are told in one
 * place. Whether the time may be changed at all is decided afresh on each render.
 */
import dayjs from 'dayjs';
import { useState } from 'react';
import { useRunGuard } from '@/components/hooks/useRunGuard';
import { Icon } from '@/components/icons/Icon';
import { DropdownMenu } from '@/components/menus/DropdownMenu';
import type { Rejection } from '@/components/pickers/bounds';
import { DateTimePickerModal } from '@/components/pickers/DateTimePickerModal';
import { Pressable } from '@/components/press/Pressable';
import { touchTarget } from '@/components/press/touchTarget';
import { ThemedText } from '@/components/text/ThemedText';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { useNow } from '@/components/time/useNow';
import { useDispatch } from '@/core/store/hooks';
import { showToaster } from '@/core/toaster/toaster';
import { actionTime } from '@/core/utils/timeStamps';
import { updateDeliveryTime } from '@/features/orderDesk/operations/deliveryTime';
import { OrderDeliveryPlatform } from '@/features/webOrders/rules/deliveryPlatforms';
import { isNewOrder, isOrderPreOrder } from '@/features/webOrders/rules/orderKinds';
import type { WebOrder } from '@/features/webOrders/types';
import { useTranslate } from '@/translations/useTranslate';
import { minutesLeft } from '../rules/minutesLeft';
import { latestTime, minuteChoices } from '../rules/preparationTimes';

/** Among the minutes: any other time. */
const OTHER = 'other';

const useStyles = makeThemedStyles(({ sizing }) => ({
  display: { ...touchTarget, display: 'flex', alignItems: 'center', gap: sizing.spacing[20] },
}));

/**
 * Preorders keep the time the guest asked for. URBAN_PIPER orders must carry `prepTimeAdjustable`
 * as exactly true, so a missing flag counts as no; GRUBTECH orders can't be changed here even
 * while new.
 */
const mayChange = (order: WebOrder): boolean =>
  isNewOrder(order) &&
  !isOrderPreOrder(order) &&
  (order.deliveryPlatform !== OrderDeliveryPlatform.URBAN_PIPER || order.prepTimeAdjustable === true) &&
  order.deliveryPlatform !== OrderDeliveryPlatform.GRUBTECH;

/**
 * A time before the minimum gets its own message; other reasons share the general one. These are
 * warnings, since nothing has been sent yet.
 */
const tellRejected = (reason: Rejection) =>
  showToaster(
    reason === 'minimumTime' ? 'labels.webOrders.deliveryDateInPast' : 'labels.webOrders.deliveryTimeUpdateFailed',
    { type: 'warning' },
  );

/** How long the kitchen still has; as long as nobody has accepted the order, staff can promise another time. */
export function PreparationTimePicker({ order }: { order: WebOrder }) {
  const styles = useStyles();
  const translate = useTranslate();
  const dispatch = useDispatch();
  const now = useNow();
  // One state for both, so the menu and the picker can't be open together.
  const [open, setOpen] = useState<'menu' | 'picker' | null>(null);
  const minutes = minutesLeft(order.deliveryTime, now);
  const { run, isRunning } = useRunGuard();
  // Checked at the button and again at the menu and the picker: when the order is accepted while
  // one of them is open, it disappears with the next render.
  const isChangeable = mayChange(order);
  // The picker's upper limit; null means that there is none.
  const latest = latestTime(order);
  const change = (time: string) => {
    setOpen(null);
    // The rejection is caught inside the guarded task, so it ends in a toast and not as an
    // unhandled rejection. The button shows as busy while the task runs.
    void run(() =>
      dispatch(updateDeliveryTime(order.orderId, time)).catch(
        () => void showToaster('labels.webOrders.deliveryTimeUpdateFailed', { type: 'error' }),
      ),
    );
  };
  // The minutes count from the moment of the tap, not from the `now` of the last render: a choice
  // of 15 adds 900,000 ms to the current time. The entry for another time sends nothing yet and
  // only swaps the menu for the picker.
  const choose = (value: number | typeof OTHER) => {
    if (value === OTHER) setOpen('picker');
    else change(actionTime(Date.now() + value * 60_000));
  };
  // The choices are worked out again with each new `now`. The custom entry stands outside that
  // list, so the menu offers a way on even when no minutes are left to choose from.
  const choices = [
    ...minuteChoices(order, now).map((value) => ({ value, label: translate('labels.nMinutes', { minutes: value }) })),
    { value: OTHER, label: translate('labels.webOrders.pickCustomDeliveryTime') } as const,
  ];
  return (
    <>
      <DropdownMenu<number | typeof OTHER>
        visible={open === 'menu' && isChangeable}
        onDismiss={() => setOpen(null)}
        options={choices}
        value={minutes}
        handleSelect={choose}
        anchor={
          <Pressable
            disabled={!isChangeable}
            busy={isRunning}
            style={styles.display}
            onPress={() => setOpen('menu')}
            aria-label={`${translate('labels.webOrders.preparationTime')}: ${translate('labels.nMinutes', { minutes })}`}
            testID="preparationTime"
          >
            <ThemedText accent="link" fontWeight={700} textAlign="center" lineHeight={1.1}>
              {`${minutes}\n${translate('labels.kds.minutesAbbreviation')}`}
            </ThemedText>
            {isChangeable && <Icon name="MaterialCommunityIcons/pencil-outline" />}
          </Pressable>
        }
      />
      {open === 'picker' && isChangeable && (
        <DateTimePickerModal
          pickerMode="datetime"
          minuteInterval={5}
          value={order.deliveryTime ?? undefined}
          minimumDate={dayjs()}
          maximumDate={latest ?? undefined}
          onClose={(reason) => {
            setOpen(null);
            // Closing without a reason is a plain dismissal and stays silent.
            if (reason) tellRejected(reason);
          }}
          onSubmit={change}
        />
      )}
    </>
  );
}

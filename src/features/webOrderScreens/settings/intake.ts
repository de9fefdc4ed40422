import type { ThunkAction } from '@/core/store/thunk';
import { showToaster } from '@/core/toaster/toaster';
import { updateUrbanPiperStoreStatuses } from '@/features/webOrders/operations/platforms';
import { setQrOrdersSuspension } from '@/features/webOrders/operations/qrOrders';
import type { UrbanPiperChannelStatus } from '@/features/webOrders/types';

/** What staff have switched in the drawer, and nobody has been told yet. */
export interface IntakeChanges {
  /** Until when guests can't order at their tables; null when they can again. Not there while it is untouched. */
  qrSuspendedUntil?: string | null;
  /** Only the channels that were switched, by name. */
  channels: ReadonlyMap<string, boolean>;
}

/** The channels as they will be: what the hub has reported meanwhile holds for all that nobody switched. */
export const withSwitched = (
  channels: readonly UrbanPiperChannelStatus[],
  switched: IntakeChanges['channels'],
): UrbanPiperChannelStatus[] =>
  channels.map((channel) => ({ ...channel, online: switched.get(channel.aggregator) ?? channel.online }));

const saveQrOrders =
  (wanted: IntakeChanges['qrSuspendedUntil']): ThunkAction<Promise<void>> =>
  async (dispatch, getState) => {
    const { qrOrdersActive, qrOrdersSuspendedUntil } = getState().webOrders;
    const stored = qrOrdersActive ? null : qrOrdersSuspendedUntil;
    if (wanted === undefined || (wanted === stored && (wanted !== null || qrOrdersActive))) return;
    await dispatch(setQrOrdersSuspension(wanted)).catch(() =>
      showToaster('labels.webOrders.configUpdateFailed', { type: 'error' }),
    );
  };

const saveChannels =
  (switched: IntakeChanges['channels']): ThunkAction<Promise<void>> =>
  async (_dispatch, getState) => {
    const held = getState().webOrders.urbanPiperChannelStatuses;
    const wanted = withSwitched(held, switched);
    if (wanted.every(({ online }, at) => online === held[at]?.online)) return;
    await updateUrbanPiperStoreStatuses(wanted).then(
      () => showToaster('labels.webOrders.urbanPiperChannelStatusUpdateSuccess', { type: 'success' }),
      () => showToaster('labels.webOrders.urbanPiperChannelStatusUpdateFailed', { type: 'error' }),
    );
  };

export const saveIntake =
  ({ qrSuspendedUntil, channels }: IntakeChanges): ThunkAction<Promise<unknown>> =>
  (dispatch) =>
    Promise.all([dispatch(saveQrOrders(qrSuspendedUntil)), dispatch(saveChannels(channels))]);

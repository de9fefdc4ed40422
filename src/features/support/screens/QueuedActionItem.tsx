/*
 * Shows one failing write as a card with its type, bill and request, and lets support delete or
 * edit it. Each button owns its dialog and its open state, so the cards don't affect one another.
 * Both end in a thunk that logs the entry before it changes the outbox.
 */
import { useState } from 'react';
import { Button } from '@/components/buttons/Button';
import { ConfirmModal } from '@/components/dialogs/ConfirmModal';
import { ThemedText } from '@/components/text/ThemedText';
import { DeviceType, useDeviceType } from '@/components/theme/deviceType';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import type { QueuedAction } from '@/core/outbox/types';
import { useDispatch } from '@/core/store/hooks';
import { useTranslate } from '@/translations/useTranslate';
import { deleteQueued, replaceQueued, textOf } from '../operations/editOutbox';
import { EditQueuedActionModal } from './EditQueuedActionModal';

const useStyles = makeThemedStyles(({ colors, sizing }, isMobile: boolean) => ({
  card: {
    display: 'flex',
    flexDirection: isMobile ? 'column' : 'row',
    alignItems: isMobile ? 'stretch' : 'center',
    gap: sizing.spacing[40],
    border: `1px solid ${colors.border.light}`,
    borderRadius: sizing.borderRadius.md,
    padding: sizing.spacing[40],
  },
  texts: { flex: 1, minWidth: 0 },
  buttons: { display: 'flex', justifyContent: 'flex-end', gap: sizing.spacing[30] },
}));

/** What the write is about, as far as it says so itself. */
function factsOf(entry: QueuedAction): { invoiceNo: unknown; request: string | null } {
  const { effect } = entry.meta.offline;
  // Not every action has a payload, so its presence is tested before the cast; the number inside
  // stays unknown and is just printed.
  const payload = 'payload' in entry ? (entry.payload as { invoiceNo?: unknown } | undefined) : undefined;
  // The payload's bill number wins over the effect's: 12 in the payload and 7 in the effect give
  // 12. A missing or null one falls through to the effect, but 0 does not. The request needs both
  // a url and a method, else it is null and its line is left out.
  return {
    invoiceNo: payload?.invoiceNo ?? ('invoiceNo' in effect ? effect.invoiceNo : undefined),
    request: 'url' in effect && effect.method ? `${effect.method} ${effect.url}` : null,
  };
}

function DeleteButton({ action }: { action: QueuedAction }) {
  const dispatch = useDispatch();
  const [isAsking, setAsking] = useState(false);
  const close = (): void => setAsking(false);
  // Runs after the user confirms. The dialog closes first, as the card goes from the list once the
  // entry has left the outbox.
  const remove = (): void => {
    close();
    dispatch(deleteQueued(action));
  };
  return (
    <>
      <Button
        label="labels.button.delete"
        type="errorSecondary"
        size="small"
        leftIcon="delete-outline"
        onPress={() => setAsking(true)}
      />
      <ConfirmModal
        visible={isAsking}
        size="small"
        title="labels.offline.confirmDelete"
        primaryButtonLabel="labels.button.delete"
        primaryButtonProps={{ type: 'errorPrimary' }}
        onPrimaryPress={remove}
        onSecondaryPress={close}
        onClose={close}
      />
    </>
  );
}

function EditButton({ action }: { action: QueuedAction }) {
  const dispatch = useDispatch();
  // The editor is mounted while this is true instead of being hidden, so each opening starts from
  // the entry as it is then, without text from an abandoned edit.
  const [isEditing, setEditing] = useState(false);
  // The old entry is found by its own transaction number, not by the one in the edited text, so
  // changing that number there doesn't change which write is replaced.
  const save = (edited: QueuedAction): void => {
    setEditing(false);
    dispatch(replaceQueued(action, edited));
  };
  return (
    <>
      <Button label="labels.button.edit" type="secondary" size="small" onPress={() => setEditing(true)} />
      {isEditing && (
        <EditQueuedActionModal open action={textOf(action)} onClose={() => setEditing(false)} onConfirmEdit={save} />
      )}
    </>
  );
}

export function QueuedActionItem({ action }: { action: QueuedAction }) {
  const styles = useStyles(useDeviceType() === DeviceType.Mobile);
  const translate = useTranslate();
  const { invoiceNo, request } = factsOf(action);
  return (
    <li className={styles.card}>
      <div className={styles.texts}>
        <ThemedText size="lg" fontWeight={700}>
          {action.type}
        </ThemedText>
        {invoiceNo !== undefined && <ThemedText>{`${translate('labels.bill')}: ${invoiceNo}`}</ThemedText>}
        {request && <ThemedText accent="secondary">{request}</ThemedText>}
      </div>
      <div className={styles.buttons}>
        <DeleteButton action={action} />
        <EditButton action={action} />
      </div>
    </li>
  );
}

/*
 * Shows the outbox entries that have been tried without success, one card each, or a line saying
 * that there are none. The list follows the store, so an entry that leaves the outbox leaves the
 * dialog too.
 */
import { createSelector } from 'reselect';
import { ConfirmModal } from '@/components/dialogs/ConfirmModal';
import { TranslatedText } from '@/components/text/TranslatedText';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { useSelector } from '@/core/store/hooks';
import type { RootState } from '@/core/store/state';
import { QueuedActionItem } from './QueuedActionItem';

const useStyles = makeThemedStyles(({ sizing }) => ({
  list: { display: 'flex', flexDirection: 'column', gap: sizing.spacing[30] },
}));

/**
 * A retry count of 0 is also a failure, hence the test for undefined instead of a truthy value.
 * The memoised selector gives the same array while the outbox is unchanged; a bare filter would
 * give useSelector a new one each time.
 */
const selectFailing = createSelector(
  (state: RootState) => state.offline.outbox,
  (outbox) => outbox.filter(({ retries }) => retries !== undefined),
);

/** The writes that the back office has refused or not answered, for support to mend or to drop. */
export function FailingActionsList({ onClose }: { onClose: () => void }) {
  const styles = useStyles();
  const failing = useSelector(selectFailing);
  return (
    <ConfirmModal
      visible
      size="large"
      title="labels.offline.title"
      dismissable={false}
      alwaysShowClose
      onClose={onClose}
    >
      {failing.length === 0 ? (
        <TranslatedText value="labels.offline.noFailingActions" as="p" accent="secondary" textAlign="center" />
      ) : (
        <ul className={styles.list}>
          {failing.map((entry) => (
            <QueuedActionItem key={entry.meta.transaction} action={entry} />
          ))}
        </ul>
      )}
    </ConfirmModal>
  );
}

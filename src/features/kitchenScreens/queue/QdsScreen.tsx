import { useContext, useState } from 'react';
import { Button } from '@/components/buttons/Button';
import { RoundIconButton } from '@/components/buttons/RoundIconButton';
import { ConfirmModal } from '@/components/dialogs/ConfirmModal';
import { TabbedPageHeaderContext } from '@/components/navigation/pageHeader';
import { Pressable } from '@/components/press/Pressable';
import { Spinner } from '@/components/small/Spinner';
import { ThemedText } from '@/components/text/ThemedText';
import { TranslatedText } from '@/components/text/TranslatedText';
import { DeviceType, useDeviceType } from '@/components/theme/deviceType';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { useDispatch } from '@/core/store/hooks';
import { loadKDSOrders } from '@/features/kds/operations/loads';
import { ORDER_STATUS_GROUP } from '@/features/kds/rules/states';
import type { PlainTranslationKey } from '@/translations/key';
import { QdsSettingsDrawer } from './QdsSettingsDrawer';
import type { QueueOrder } from './queueOrders';
import { useQueue } from './useQueue';

const useStyles = makeThemedStyles(({ colors, sizing }, isMobile: boolean) => ({
  page: {
    boxSizing: 'border-box',
    display: 'flex',
    flexDirection: 'column',
    height: '100%',
    minHeight: 0,
    padding: `0 ${sizing.spacing[40]}px ${sizing.spacing[40]}px`,
  },
  columns: {
    display: 'flex',
    flex: 1,
    flexDirection: isMobile ? 'column' : 'row',
    gap: sizing.spacing[40],
    minHeight: 0,
  },
  column: { display: 'flex', flex: 1, flexDirection: 'column', gap: sizing.spacing[20], minHeight: 0 },
  orders: {
    display: 'grid',
    flex: 1,
    alignContent: 'start',
    gap: sizing.spacing[20],
    gridTemplateColumns: 'repeat(auto-fill, minmax(220px, 1fr))',
    overflowY: 'auto',
  },
  card: {
    display: 'flex',
    flexDirection: 'column',
    gap: sizing.spacing[20],
    border: `1px solid ${colors.border.light}`,
    borderRadius: sizing.borderRadius.lg,
    padding: sizing.spacing[30],
    background: colors.backgroundColors.lighter,
  },
  number: { width: '100%', padding: sizing.spacing[20], textAlign: 'center' },
  buttons: { display: 'flex', flexWrap: 'wrap', gap: sizing.spacing[20] },
  row: { display: 'flex', justifyContent: 'space-between', gap: sizing.spacing[30], padding: sizing.spacing[20] },
  middle: { display: 'flex', flex: 1, alignItems: 'center', justifyContent: 'center' },
}));

interface Step {
  label: PlainTranslationKey;
  press: ((order: QueueOrder) => void) | undefined;
}

interface QdsColumnProps {
  title: PlainTranslationKey;
  orders: readonly QueueOrder[];
  steps: readonly Step[];
  show: (order: QueueOrder) => void;
}

function QdsColumn({ title, orders, steps, show }: QdsColumnProps) {
  const styles = useStyles(false);
  return (
    <section className={styles.column}>
      <TranslatedText as="h2" value={title} size="xl" fontWeight={700} />
      {orders.length === 0 && <TranslatedText value="labels.qds.noOrders" accent="secondary" />}
      <div className={styles.orders}>
        {orders.map((order) => (
          <article key={order.headerId} className={styles.card}>
            <Pressable style={styles.number} onPress={() => show(order)}>
              <ThemedText size={44} fontWeight={700}>
                {`#${order.queueNumber}`}
              </ThemedText>
            </Pressable>
            <div className={styles.buttons}>
              {steps.map(({ label, press }) => (
                <Button
                  key={label}
                  maxWidth
                  type="secondary"
                  size="small"
                  label={label}
                  disabled={!press}
                  onPress={() => press?.(order)}
                />
              ))}
            </div>
          </article>
        ))}
      </div>
    </section>
  );
}

const { READY, IN_PROCESS, HANDED_OVER } = ORDER_STATUS_GROUP;

/** Which numbers are being cooked, and which can be picked up. */
export function QdsScreen() {
  const styles = useStyles(useDeviceType() === DeviceType.Mobile);
  const dispatch = useDispatch();
  const { renderPageHeader } = useContext(TabbedPageHeaderContext);
  const { inProgress, readyForPickup, isLoading, markAs, undo } = useQueue();
  const [shown, show] = useState<QueueOrder | null>(null);
  const [isSettingUp, setSettingUp] = useState(false);
  const isEmpty = inProgress.length + readyForPickup.length === 0;
  return (
    <div className={styles.page}>
      {renderPageHeader({
        title: 'labels.qds.title',
        actions: (
          <>
            <Button
              type="secondary"
              leftIcon="undo"
              label="labels.qds.revert"
              disabled={!undo}
              onPress={() => undo?.()}
            />
            <RoundIconButton
              icon="refresh"
              label="labels.settings.reloadData"
              onPress={() => dispatch(loadKDSOrders()).catch(() => {})}
            />
            <RoundIconButton icon="cog-outline" label="labels.qds.settings" onPress={() => setSettingUp(true)} />
          </>
        ),
      })}
      {isEmpty && isLoading ? (
        <div className={styles.middle}>
          <Spinner size="large" />
        </div>
      ) : (
        <div className={styles.columns}>
          <QdsColumn
            title="labels.qds.inProgress"
            orders={inProgress}
            steps={[{ label: 'labels.qds.markReady', press: markAs(READY) }]}
            show={show}
          />
          <QdsColumn
            title="labels.qds.readyForPickup"
            orders={readyForPickup}
            steps={[
              { label: 'labels.qds.backToInProgress', press: markAs(IN_PROCESS) },
              { label: 'labels.qds.handedOver', press: markAs(HANDED_OVER) },
            ]}
            show={show}
          />
        </div>
      )}
      <QdsSettingsDrawer open={isSettingUp} onClose={() => setSettingUp(false)} />
      {shown && (
        <ConfirmModal visible translateTitle={false} title={`#${shown.queueNumber}`} onClose={() => show(null)}>
          {shown.rows.map(({ rowId, productName, specialWish, quantity, measureUnit }) => (
            <div key={rowId} className={styles.row}>
              <span>
                <ThemedText fontWeight={600}>{productName}</ThemedText>
                {specialWish && <ThemedText accent="secondary">{specialWish}</ThemedText>}
              </span>
              <ThemedText>{`${quantity} ${measureUnit ?? ''}`}</ThemedText>
            </div>
          ))}
        </ConfirmModal>
      )}
    </div>
  );
}

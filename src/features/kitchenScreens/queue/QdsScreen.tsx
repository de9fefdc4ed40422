import { useCallback, useContext, useState } from 'react';
import { RoundIconButton } from '@/components/buttons/RoundIconButton';
import { TabbedPageHeaderContext } from '@/components/navigation/pageHeader';
import { useHeaderButtonType } from '@/components/navigation/useHeaderButtonType';
import { Spinner } from '@/components/small/Spinner';
import { DeviceType, useDeviceType } from '@/components/theme/deviceType';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { useDispatch } from '@/core/store/hooks';
import { loadKDSOrders } from '@/features/kds/operations/loads';
import { ORDER_STATUS_GROUP } from '@/features/kds/rules/states';
import { ShrinkingButton } from '../ShrinkingButton';
import { QdsColumn } from './QdsColumn';
import { QdsOrderModal } from './QdsOrderModal';
import { QdsSettingsDrawer } from './QdsSettingsDrawer';
import type { QueueOrder } from './queueOrders';
import { useQueue } from './useQueue';

const useStyles = makeThemedStyles(({ sizing }, isMobile: boolean) => ({
  page: {
    boxSizing: 'border-box',
    display: 'flex',
    flexDirection: 'column',
    height: '100%',
    minHeight: 0,
    padding: isMobile ? 0 : `0 ${sizing.spacing[60]}px ${sizing.spacing[40]}px`,
  },
  columns: {
    display: 'flex',
    flex: 1,
    flexDirection: isMobile ? 'column' : 'row',
    gap: sizing.spacing[isMobile ? 30 : 60],
    minHeight: 0,
    padding: isMobile ? sizing.spacing[30] : 0,
  },
  actions: { display: 'flex', alignItems: 'center', gap: sizing.spacing[20] },
  middle: { display: 'flex', flex: 1, alignItems: 'center', justifyContent: 'center' },
}));

const { READY, IN_PROCESS, HANDED_OVER } = ORDER_STATUS_GROUP;

/** Which numbers are being cooked, and which can be picked up. */
export function QdsScreen() {
  const styles = useStyles(useDeviceType() === DeviceType.Mobile);
  const buttonType = useHeaderButtonType();
  const dispatch = useDispatch();
  const { renderPageHeader } = useContext(TabbedPageHeaderContext);
  const { inProgress, readyForPickup, isLoading, markAs, undo } = useQueue();
  const [shown, show] = useState<QueueOrder | null>(null);
  const [isSettingUp, setSettingUp] = useState(false);
  const close = useCallback(() => show(null), []);
  const isEmpty = inProgress.length + readyForPickup.length === 0;
  return (
    <div className={styles.page}>
      {renderPageHeader({
        title: 'labels.qds.title',
        actions: (
          <div className={styles.actions}>
            <ShrinkingButton
              icon="undo"
              label="labels.qds.revert"
              look="away"
              isInHeader
              disabled={!undo}
              onPress={() => undo?.()}
            />
            <RoundIconButton
              type={buttonType}
              icon="refresh"
              label="labels.settings.reloadData"
              onPress={() => dispatch(loadKDSOrders()).catch(() => {})}
            />
            <RoundIconButton
              type={buttonType}
              icon="MaterialDesignIcons/cog-outline"
              label="labels.qds.settings"
              onPress={() => setSettingUp(true)}
            />
          </div>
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
            steps={[{ label: 'labels.qds.markReady', icon: 'check', look: 'on', press: markAs(READY) }]}
            show={show}
          />
          <QdsColumn
            title="labels.qds.readyForPickup"
            orders={readyForPickup}
            steps={[
              {
                label: 'labels.qds.backToInProgress',
                icon: 'MaterialDesignIcons/arrow-left',
                look: 'back',
                press: markAs(IN_PROCESS),
              },
              { label: 'labels.qds.handedOver', icon: 'check-all', look: 'on', press: markAs(HANDED_OVER) },
            ]}
            show={show}
          />
        </div>
      )}
      <QdsSettingsDrawer open={isSettingUp} onClose={() => setSettingUp(false)} />
      {shown && <QdsOrderModal order={shown} onClose={close} />}
    </div>
  );
}

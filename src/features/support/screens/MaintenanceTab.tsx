/*
 * Gives support its tools on one tab: the last memory reading, saving or sending a dump of the
 * store, and the list of failing writes. The dumps and the memory check are left to the
 * operations. The reading lives in the shared monitor, outside React, so a hook copies it into
 * state after each check made here.
 */
import dayjs from 'dayjs';
import { useEffect, useState } from 'react';
import { Button } from '@/components/buttons/Button';
import { ThemedText } from '@/components/text/ThemedText';
import { DeviceType, useDeviceType } from '@/components/theme/deviceType';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { useDispatch } from '@/core/store/hooks';
import { memoryMonitor } from '../operations/memoryMonitor';
import { saveStoreDump, sendStoreDump } from '../operations/storeDumps';
import { FailingActionsList } from './FailingActionsList';

const useStyles = makeThemedStyles(({ sizing }, isMobile: boolean) => ({
  tab: {
    display: 'flex',
    flexDirection: 'column',
    gap: sizing.spacing[50],
    height: '100%',
    padding: sizing.spacing[50],
    overflowY: 'auto',
  },
  buttons: {
    display: 'flex',
    flexDirection: isMobile ? 'column' : 'row',
    flexWrap: isMobile ? 'nowrap' : 'wrap',
    gap: sizing.spacing[40],
  },
}));

/**
 * Starts with what the monitor already knows, so an earlier reading shows at once while the check
 * made on opening still runs. Before any reading it is null and the tab leaves that block out.
 */
function useMemoryCheck() {
  const [check, setCheck] = useState(memoryMonitor.getLastMemoryCheck());
  const checkAgain = async (): Promise<void> => {
    // Must be awaited before reading, or the previous result would be shown. The monitor catches a
    // failed reading itself; the old result and its time then stay on screen.
    await memoryMonitor.checkMemoryUsage();
    setCheck(memoryMonitor.getLastMemoryCheck());
  };
  // biome-ignore lint/correctness/useExhaustiveDependencies: once, when the tab opens
  useEffect(() => void checkAgain(), []);
  return { check, checkAgain };
}

/** For the people who look after the tills; they read English. */
export function MaintenanceTab() {
  const styles = useStyles(useDeviceType() === DeviceType.Mobile);
  const dispatch = useDispatch();
  const { check, checkAgain } = useMemoryCheck();
  // The list of failing writes is mounted while this is true, so closing it also discards whatever
  // its cards had open.
  const [isEditing, setEditing] = useState(false);
  // The const assertion keeps the two values as literal types; without it they would widen to
  // string.
  const button = { type: 'secondary', size: 'medium' } as const;
  return (
    <div className={styles.tab}>
      {check && (
        <div>
          <ThemedText fontWeight={600}>Memory usage: {check.memoryUsagePercentage}%</ThemedText>
          <ThemedText size="sm" accent="secondary">
            Last checked: {dayjs(check.timestamp).format('YYYY-MM-DD HH:mm:ss')}
          </ThemedText>
        </div>
      )}
      <div className={styles.buttons}>
        <Button
          {...button}
          label="labels.posActions.dumpAndSaveStore"
          leftIcon="save"
          onPress={() => dispatch(saveStoreDump())}
        />
        <Button
          {...button}
          label="labels.posActions.sendDumpData"
          leftIcon="send"
          onPress={() => dispatch(sendStoreDump())}
        />
        <Button {...button} label="labels.offline.buttonTitle" leftIcon="edit" onPress={() => setEditing(true)} />
        <Button
          {...button}
          label="labels.posActions.checkDeviceMemoryUsage"
          leftIcon="memory"
          onPress={() => void checkAgain()}
        />
      </div>
      {isEditing && <FailingActionsList onClose={() => setEditing(false)} />}
    </div>
  );
}

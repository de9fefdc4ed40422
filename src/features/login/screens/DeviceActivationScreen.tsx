import { useCallback, useMemo, useState } from 'react';
import { BackgroundPattern } from '@/components/art/BackgroundPattern';
import { Button } from '@/components/buttons/Button';
import { SegmentedSwitch } from '@/components/controls/SegmentedSwitch';
import { ProductFooter } from '@/components/page/ProductFooter';
import { TranslatedText } from '@/components/text/TranslatedText';
import { DeviceType, useDeviceType } from '@/components/theme/deviceType';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { messageOf } from '@/core/api/errors';
import { addPosLog } from '@/core/log/appLogger';
import { useDispatch, useSelector } from '@/core/store/hooks';
import { activateDevice } from '@/features/auth/operations/activateDevice';
import { logOut } from '@/features/auth/operations/logOut';
import { clearActivateDeviceError } from '@/features/cashpoint/actions';
import type { Cashpoint } from '@/features/cashpoint/types';
import { LogOutDialog } from '@/features/logOut/LogOutDialog';
import { UnsentNotice } from '@/features/logOut/UnsentNotice';
import { isAllSent } from '@/features/logOut/unsentWork';
import { useTranslate } from '@/translations/useTranslate';
import { CashpointList } from './CashpointList';
import { TakeoverDialog } from './TakeoverDialog';

const useStyles = makeThemedStyles(({ colors, sizing }, isMobile: boolean) => ({
  screen: {
    position: 'relative',
    isolation: 'isolate',
    display: 'flex',
    flexDirection: 'column',
    gap: sizing.spacing[50],
    height: '100%',
    padding: sizing.spacing[60],
    background: colors.backgroundColors.body,
  },
  header: { display: 'flex', flexWrap: 'wrap', alignItems: 'center', gap: sizing.spacing[40] },
  titles: { flex: 1, minWidth: isMobile ? 180 : 240 },
  filter: isMobile ? { display: 'flex', width: '100%' } : {},
  content: { display: 'flex', flex: 1, flexDirection: 'column', gap: sizing.spacing[50], minHeight: 0 },
  notes: { display: 'flex', flexDirection: 'column', gap: sizing.spacing[20] },
  /** A phone's list needs no name; a screen reader's user wants to find it. */
  list: { flex: 1, alignSelf: 'center', width: isMobile ? '100%' : '60%', minWidth: isMobile ? 0 : 640, minHeight: 0 },
  confirm: { display: 'flex' },
}));

/** Without a way to lose anything it takes one press; sales that wait since a lost login are asked about first. */
function LogOutButton() {
  const dispatch = useDispatch();
  const [isAsking, setAsking] = useState(false);
  const isSafe = useSelector(isAllSent);
  return (
    <>
      <Button
        label="labels.logOut"
        type="secondary"
        onPress={() => (isSafe ? void dispatch(logOut()) : setAsking(true))}
      />
      <LogOutDialog visible={isAsking} keepsCashpoint onClose={() => setAsking(false)} />
    </>
  );
}

function Filter({
  showsAll,
  counts,
  onChange,
}: {
  showsAll: boolean;
  counts: { free: number; all: number };
  onChange: (showsAll: boolean) => void;
}) {
  const styles = useStyles(useDeviceType() === DeviceType.Mobile);
  const translate = useTranslate();
  return (
    <SegmentedSwitch
      value={showsAll}
      handleChange={onChange}
      style={styles.filter}
      options={[
        { value: false, label: translate('labels.deviceActivation.unassignedCashpoints', { count: counts.free }) },
        { value: true, label: translate('labels.deviceActivation.allCashpoints', { count: counts.all }) },
      ]}
    />
  );
}

function useActivation() {
  const dispatch = useDispatch();
  const hasFailed = useSelector((state) => state.cashpoint.deviceActivationError);
  const [selected, setSelected] = useState<Cashpoint>();
  const [isTakeover, setTakeover] = useState(false);
  const select = useCallback(
    (cashpoint: Cashpoint) => {
      setSelected(cashpoint);
      if (hasFailed) dispatch(clearActivateDeviceError());
    },
    [hasFailed, dispatch],
  );
  const activate = (): void => {
    setTakeover(false);
    if (!selected) return;
    dispatch(activateDevice(selected.cashpointId)).catch((error) =>
      addPosLog(`The cashpoint was not assigned: ${messageOf(error)}`),
    );
  };
  const confirm = (): void => (selected?.posDeviceId ? setTakeover(true) : activate());
  return { selected, select, confirm, activate, isTakeover, closeTakeover: () => setTakeover(false), hasFailed };
}

/** After a company login: which of the company's cashpoints this device is. */
export function DeviceActivationScreen() {
  const isMobile = useDeviceType() === DeviceType.Mobile;
  const styles = useStyles(isMobile);
  const cashpoints = useSelector((state) => state.cashpoint.cashPoints);
  const isActivating = useSelector((state) => state.cashpoint.deviceActivationFetching);
  const [showsAll, setShowsAll] = useState(false);
  const free = useMemo(() => cashpoints.filter(({ posDeviceId }) => !posDeviceId), [cashpoints]);
  const { selected, select, confirm, activate, isTakeover, closeTakeover, hasFailed } = useActivation();
  const confirmButton = (
    <Button
      label="labels.button.confirm"
      maxWidth={isMobile}
      disabled={!selected}
      loading={isActivating}
      onPress={confirm}
    />
  );
  return (
    <div className={styles.screen}>
      <BackgroundPattern />
      <header className={styles.header}>
        <div className={styles.titles}>
          <TranslatedText value="labels.deviceActivation.title" as="h1" type="title" size="2xl" fontWeight={600} />
          <TranslatedText value="labels.deviceActivation.subtitle" size="sm" accent="secondary" />
        </div>
        {isMobile && <LogOutButton />}
        <Filter showsAll={showsAll} onChange={setShowsAll} counts={{ free: free.length, all: cashpoints.length }} />
        {!isMobile && <LogOutButton />}
        {!isMobile && confirmButton}
      </header>
      <main className={styles.content}>
        <div className={styles.notes}>
          <UnsentNotice />
          {showsAll && cashpoints.length > 0 && (
            <TranslatedText value="labels.deviceActivation.allCashpointsWarning" accent="warning" textAlign="center" />
          )}
          {hasFailed && !isTakeover && (
            <TranslatedText value="labels.deviceActivation.failed" role="alert" accent="error" textAlign="center" />
          )}
        </div>
        <div className={styles.list}>
          <CashpointList
            cashpoints={showsAll ? cashpoints : free}
            selectedId={selected?.cashpointId}
            onSelect={select}
          />
        </div>
        {isMobile && <div className={styles.confirm}>{confirmButton}</div>}
      </main>
      <ProductFooter />
      {selected && (
        <TakeoverDialog visible={isTakeover} cashpoint={selected} onConfirm={activate} onClose={closeTakeover} />
      )}
    </div>
  );
}

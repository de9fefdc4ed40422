/*
 * Shows a box that offers newer data, with a button to fetch it and one to put it off. The hook
 * asks the back office and keeps two flags, whether an update is known and whether the box was
 * dismissed; the component only draws the result and starts the refresh. Both flags live in the
 * component, so they start anew when it is mounted again.
 */
import { useEffect, useState } from 'react';
import { Button } from '@/components/buttons/Button';
import { TranslatedText } from '@/components/text/TranslatedText';
import { DeviceType, useDeviceType } from '@/components/theme/deviceType';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { useDispatch, useSelector } from '@/core/store/hooks';
import { useSetting } from '@/features/config/useSetting';
import { isUpdateNeeded } from './api';
import { refreshData } from './operations/refreshData';

const useStyles = makeThemedStyles(({ colors, palette, sizing }, isMobile: boolean) => ({
  box: {
    display: 'flex',
    flexShrink: 0,
    flexDirection: isMobile ? 'column' : 'row',
    alignItems: isMobile ? 'stretch' : 'center',
    justifyContent: 'space-between',
    gap: sizing.spacing[40],
    borderRadius: sizing.borderRadius.lg,
    padding: `${sizing.spacing[40]}px ${sizing.spacing[50]}px`,
    background: colors.backgroundColors.primaryDark,
  },
  buttons: { display: 'flex', justifyContent: 'flex-end', gap: sizing.spacing[30] },
  later: { background: 'transparent', borderColor: palette.neutral0, color: palette.neutral0 },
  now: { background: palette.neutral0, borderColor: palette.neutral0, color: palette.vornBlue800 },
}));

/** Asks once for as long as the screen is shown, and again when the till comes online or has loaded data. */
function useDataUpdate() {
  const [isKnown, setKnown] = useState(false);
  const [isDismissed, setDismissed] = useState(false);
  const isOnline = useSelector((state) => state.offline.online);
  const maxRowVer = useSelector((state) => state.dataSync.maxRowVer);
  const isSwitchedOff = useSetting('disableUpdateNotification');
  // Turns false as soon as an update is known or the box is dismissed, which ends the asking. An
  // answer that no update is needed leaves it true, but the effect runs again only when one of its
  // dependencies changes.
  const isAsking = isOnline && !isKnown && !isDismissed && !isSwitchedOff;
  useEffect(() => {
    // Without a row version there is nothing to compare with, so nothing is asked until data has
    // been loaded.
    if (!isAsking || !maxRowVer) return;
    const request = new AbortController();
    // An answer that arrives after the abort is dropped, as it belongs to an older row version or
    // a closed screen. A failed request changes nothing and shows no message.
    isUpdateNeeded(maxRowVer, request.signal).then(
      (isNeeded) => !request.signal.aborted && setKnown(isNeeded),
      () => {},
    );
    return () => request.abort();
  }, [isAsking, maxRowVer]);
  // Being online is not required here: a box that is already shown stays when the connection
  // drops.
  return { isShown: isKnown && !isDismissed && !isSwitchedOff, dismiss: () => setDismissed(true) };
}

/** Where the waiters log in: newer prices and products wait, and now is a good moment to fetch them. */
export function DataUpdatePopup() {
  const styles = useStyles(useDeviceType() === DeviceType.Mobile);
  const dispatch = useDispatch();
  const { isShown, dismiss } = useDataUpdate();
  if (!isShown) return null;
  const update = (): void => {
    // Hides the box at once, without waiting for the refresh to end.
    dismiss();
    void dispatch(refreshData());
  };
  return (
    <section role="status" className={styles.box}>
      <div>
        <TranslatedText value="labels.dataUpdate.updateAvailable" fontWeight={700} accent="white" />
        <TranslatedText value="labels.dataUpdate.updateAvailableSubtitle" size="sm" accent="white" />
      </div>
      <div className={styles.buttons}>
        <Button
          label="labels.dataUpdate.updateLater"
          type="secondary"
          size="small"
          style={styles.later}
          onPress={dismiss}
        />
        <Button label="labels.dataUpdate.updateNow" size="small" style={styles.now} onPress={update} />
      </div>
    </section>
  );
}

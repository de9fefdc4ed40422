/*
 * Two notices that cover the guest's display: a QR code for starting a payment, and word that the
 * till is paused. Each reads its own condition from the store and draws nothing while it doesn't
 * hold, so the layout can keep both mounted. They share a backdrop that fills the nearest
 * positioned ancestor.
 */
import { QrCode } from '@/components/small/QrCode';
import { ThemedText } from '@/components/text/ThemedText';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { useTimeHasPassed } from '@/components/time/useTimeHasPassed';
import { useSelector } from '@/core/store/hooks';
import { addAlphaToColor } from '@/core/utils/colors';
import { formatPauseEnd } from '@/features/posPause/rules/pauseEnd';
import { isOwnPosPaused, selectOwnPauseDisplay } from '@/features/posPause/selectors';
import { usePrinted } from './usePrinted';

const useStyles = makeThemedStyles(({ colors, sizing }) => ({
  backdrop: {
    position: 'absolute',
    inset: 0,
    display: 'flex',
    alignItems: 'center',
    justifyContent: 'center',
    background: addAlphaToColor(colors.modal.backdrop, 0.4),
  },
  box: {
    display: 'flex',
    flexDirection: 'column',
    alignItems: 'center',
    gap: 12,
    padding: sizing.spacing[40],
    borderRadius: 12,
    background: colors.backgroundColors.lighter,
  },
  notice: {
    padding: '24px 40px',
    borderRadius: 12,
    background: addAlphaToColor(colors.backgroundColors.lighter, 0.9),
  },
}));

/** Large enough for a phone that is held at arm's length. */
export function EveryPayQrOverlay({ width, height }: { width: number; height: number }) {
  const styles = useStyles();
  const printed = usePrinted();
  const link = useSelector((state) => state.session.currentEveryPayQr);
  // Must come after the hooks, which React needs in the same order on every drawing.
  if (!link) return null;
  const label = printed('labels.everyPay.scanQrToStartPayment');
  // The code takes 0.7 of the shorter side, 538 on a display of 1024 by 768, which leaves room for
  // the label and padding. The label also goes to QrCode itself.
  return (
    <div className={styles.backdrop}>
      <div className={styles.box}>
        <ThemedText size="xl" fontWeight={600} textAlign="center">
          {label}
        </ThemedText>
        <QrCode value={link} size={Math.round(0.7 * Math.min(width, height))} label={label} />
      </div>
    </div>
  );
}

/** Tells who waits at the counter that somebody comes back. */
export function PosPauseOverlay() {
  const styles = useStyles();
  const printed = usePrinted();
  const isPaused = useSelector(isOwnPosPaused);
  const { pausedUntil } = useSelector(selectOwnPauseDisplay);
  // A time that has passed doesn't end the pause, it only changes the words: the notice stays
  // until isOwnPosPaused is false.
  const isOver = useTimeHasPassed(pausedUntil);
  if (!isPaused) return null;
  // A time is promised only while it lies ahead; with none set, or once it is over, the guest
  // reads the text without one.
  return (
    <div className={styles.backdrop}>
      <div className={styles.notice}>
        <ThemedText size="xl" fontWeight={600} textAlign="center">
          {pausedUntil && !isOver
            ? printed('labels.posPause.display.backAt', { time: formatPauseEnd(pausedUntil) })
            : printed('labels.posPause.display.backSoon')}
        </ThemedText>
      </div>
    </div>
  );
}

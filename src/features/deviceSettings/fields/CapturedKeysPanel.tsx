/*
 * Shows the keys that a card reader types and starts the detection of its prefix and suffix.
 * `useMagnetReaderDetection` supplies the captured rows and the actions, and passes what it
 * detects to `onDetect`. The table compares the rows with the affixes now set on the reader, so a
 * change in the fields shows at once in which rows are greyed. Listening and detecting are
 * separate: one button toggles the first, another starts the second.
 */
import { useLayoutEffect, useRef } from 'react';
import { Button } from '@/components/buttons/Button';
import { ThemedText } from '@/components/text/ThemedText';
import { TranslatedText } from '@/components/text/TranslatedText';
import { cx } from '@/components/theme/cx';
import { DeviceType, useDeviceType } from '@/components/theme/deviceType';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { classifyCapturedKeys, formatHex, isBufferReset } from '@/features/devices/readers/affixDetection';
import { affixesOf } from '@/features/devices/readers/listenToReader';
import type { Device } from '@/features/devices/types';
import { useMagnetReaderDetection } from './useMagnetReaderDetection';

interface CapturedKeysPanelProps {
  /**
   * Only its affixes are used, to tell which keys are cut off; changing it is left to `onDetect`.
   */
  reader: Device;
  onDetect: (prefix: string, suffix: string) => void;
}

/**
 * In the order of the cells in each row: a new title needs a new cell at the same place.
 */
const TITLES = [
  'labels.hardware.capturedKeyPressedKey',
  'labels.hardware.capturedKeyHex',
  'labels.hardware.capturedKeyCode',
] as const;

/**
 * The fixed height makes the table scroll inside its frame, and the sticky header needs its own
 * background so that rows do not show through it. `cutOff` greys the keys outside the card's data,
 * and `newSwipe` draws a line above the first key of another swipe.
 */
const useStyles = makeThemedStyles(({ colors, sizing, fontSize }, isMobile: boolean) => ({
  buttons: { display: 'flex', flexWrap: 'wrap', alignItems: 'center', gap: sizing.spacing[30] },
  scroller: {
    flexShrink: 0,
    border: `1px solid ${colors.border.light}`,
    borderRadius: sizing.borderRadius.sm,
    width: '100%',
    height: isMobile ? 200 : 240,
    overflowY: 'auto',
  },
  table: {
    borderCollapse: 'collapse',
    width: '100%',
    color: colors.font.primary,
    fontSize: fontSize.sm,
    textAlign: 'left',
    '& th, & td': { padding: `${sizing.spacing[10]}px ${sizing.spacing[30]}px`, textAlign: 'left' },
    '& th': { position: 'sticky', top: 0, background: colors.backgroundColors.gray },
  },
  cutOff: { color: colors.font.secondary, background: colors.backgroundColors.gray },
  newSwipe: { borderTop: `3px solid ${colors.border.medium}` },
  none: { padding: sizing.spacing[30] },
}));

function KeyTable({ rows, reader }: { rows: ReturnType<typeof useMagnetReaderDetection>['rows']; reader: Device }) {
  const styles = useStyles(useDeviceType() === DeviceType.Mobile);
  const scroller = useRef<HTMLDivElement>(null);
  // Runs parallel to `rows`: `roles[index]` belongs to `rows[index]`. Rows marked as prefix,
  // suffix or ignored are greyed, and those with another role or none keep the normal colours.
  const roles = classifyCapturedKeys(rows, affixesOf(reader));
  // biome-ignore lint/correctness/useExhaustiveDependencies: the newest key stays in sight
  useLayoutEffect(() => {
    // Waits for the next frame and then scrolls to the full height, where the newest row is. The
    // ref is read inside the callback and may be null by then, hence the `?.`.
    const frame = requestAnimationFrame(() => scroller.current?.scrollTo({ top: scroller.current.scrollHeight }));
    // When rows arrive faster than frames, each one cancels the scroll of the row before, so one
    // scroll is left for the last of them.
    return () => cancelAnimationFrame(frame);
  }, [rows]);
  return (
    <div ref={scroller} className={styles.scroller}>
      <table className={styles.table}>
        <thead>
          <tr>
            {TITLES.map((title) => (
              <th key={title}>
                <TranslatedText value={title} size="sm" fontWeight={600} />
              </th>
            ))}
          </tr>
        </thead>
        <tbody>
          {rows.map((row, index) => (
            <tr
              key={row.id}
              className={cx(
                ['prefix', 'suffix', 'ignored'].includes(roles[index] ?? '') && styles.cutOff,
                isBufferReset(rows[index - 1], row) && styles.newSwipe,
              )}
            >
              <td>{row.pressedKey}</td>
              <td>{row.hex ? formatHex(row.hex) : '—'}</td>
              <td>{row.keyCode}</td>
            </tr>
          ))}
        </tbody>
      </table>
      {rows.length === 0 && (
        <ThemedText as="div" style={styles.none}>
          <TranslatedText value="labels.hardware.noCapturedKeys" size="sm" accent="secondary" />
        </ThemedText>
      )}
    </div>
  );
}

/** For a reader whose manual is lost: a swipe shows what it types, and fills in the fields above. */
export function CapturedKeysPanel({ reader, onDetect }: CapturedKeysPanelProps) {
  const styles = useStyles(useDeviceType() === DeviceType.Mobile);
  // What remains after the three named values is gathered in `actions`, which the buttons below
  // call.
  const { rows, isOn, isDetecting, ...actions } = useMagnetReaderDetection(onDetect);
  return (
    <>
      <div className={styles.buttons}>
        <Button
          label="labels.hardware.detectPrefixSuffix"
          type="secondary"
          size="small"
          loading={isDetecting}
          onPress={actions.detect}
        />
        <Button
          label={isOn ? 'labels.hardware.stopListening' : 'labels.hardware.listenForCard'}
          type={isOn ? 'errorSecondary' : 'secondary'}
          size="small"
          onPress={isOn ? actions.stopListening : actions.startListening}
        />
        <Button
          label="labels.hardware.clearCapturedKeys"
          type="text"
          size="small"
          disabled={rows.length === 0}
          onPress={actions.clearRows}
        />
      </div>
      <TranslatedText textAlign="start" value="labels.hardware.capturedKeysHelperText" size="sm" accent="secondary" />
      <KeyTable rows={rows} reader={reader} />
    </>
  );
}

/*
 * Shows the live reading of the built-in scale and sends it commands for taring and zeroing.
 * Readings come from the scale's shared state, and commands go out through `run`; the panel keeps
 * no weight of its own. Tare can be taken from what lies on the scale, picked from the shop's
 * containers or typed by hand, and the latter two both end in `setDigitalTare` with grams. Nothing
 * is rendered unless the scale is both present and usable.
 */
import { useState } from 'react';
import { Button } from '@/components/buttons/Button';
import { RoundIconButton } from '@/components/buttons/RoundIconButton';
import { DropdownMenu } from '@/components/menus/DropdownMenu';
import { ThemedText } from '@/components/text/ThemedText';
import { TranslatedText } from '@/components/text/TranslatedText';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { useAppTheme } from '@/components/theme/ThemeProvider';
import { DECIMALS_TO_ROUND } from '@/core/constants/formats';
import { addPosLog } from '@/core/log/appLogger';
import type { BuiltInScale } from '@/core/platform/builtInScale';
import { builtInScale, calibrationError, isScaleOverloaded, isWeightStable } from '@/core/platform/builtInScale';
import { useSelector } from '@/core/store/hooks';
import { hasBuiltInScale, useScaleState } from '@/features/devices/scales/scale';
import { ManualTareModal } from './ManualTareModal';
import { TarePicker } from './TarePicker';

const useStyles = makeThemedStyles(({ colors, sizing }) => ({
  panel: {
    display: 'flex',
    flexShrink: 0,
    flexWrap: 'wrap',
    alignItems: 'center',
    gap: sizing.spacing[20],
    borderTop: `1px solid ${colors.border.light}`,
    padding: sizing.spacing[20],
    background: colors.backgroundColors.lighter,
  },
  lamps: { display: 'flex', flexDirection: 'column', gap: sizing.spacing[10] },
  lamp: { borderRadius: '50%', width: 12, height: 12 },
  weight: { minWidth: 70 },
}));

type Weight = 'labels.scale.net' | 'labels.scale.tare';

/**
 * Takes grams and shows kilograms, so 1250 is shown as 1.25, padded to the fixed number of
 * decimals. The dash stands for no reading at all, while 0 is shown as a number.
 */
function ShownWeight({ label, grams }: { label: Weight; grams: number | undefined }) {
  const styles = useStyles();
  return (
    <div className={styles.weight}>
      <TranslatedText value={label} size="xs" accent="secondary" />
      <ThemedText fontWeight={600}>{grams === undefined ? '-' : (grams / 1000).toFixed(DECIMALS_TO_ROUND)}</ThemedText>
    </div>
  );
}

/**
 * The first lamp tells whether the weight is stable, the second whether there is a fault. They are
 * independent, so a stable weight can be shown along with an overload.
 */
function Lamps({ status }: { status: number }) {
  const styles = useStyles();
  const { backgroundColors } = useAppTheme().colors;
  // Overload and calibration errors share one lamp, which doesn't tell them apart.
  const isFaulty = isScaleOverloaded(status) || calibrationError(status);
  return (
    <div className={styles.lamps}>
      <span
        className={styles.lamp}
        style={{ background: isWeightStable(status) ? backgroundColors.success : backgroundColors.warning }}
      />
      <span
        className={styles.lamp}
        style={{ background: isFaulty ? backgroundColors.error : backgroundColors.grayMedium }}
      />
    </div>
  );
}

/**
 * Does nothing without a built-in scale. A command that fails is only logged, so callers needn't
 * wait for it or catch anything.
 */
const run = (command: (scale: BuiltInScale) => Promise<unknown>): void => {
  const scale = builtInScale();
  if (scale) command(scale).catch((error) => addPosLog(`The built-in scale: ${error}`));
};

/**
 * Expects grams; `TarePicker` and `ManualTareModal` convert before they call it.
 */
const setDigitalTare = (grams: number): void => run((scale) => scale.setDigitalTare(grams));

/**
 * `as const` keeps the values as literals, so that the comparisons in `handleSelect` are checked
 * against them.
 */
const MORE = [
  { value: 'zero', label: 'labels.scale.zero' },
  { value: 'tare', label: 'labels.scale.manualTare' },
] as const;

function MoreActions() {
  // One value for both the menu and the dialog, so they can't be open at the same time.
  const [open, setOpen] = useState<'menu' | 'tare' | null>(null);
  const close = (): void => setOpen(null);
  return (
    <>
      <DropdownMenu
        visible={open === 'menu'}
        onDismiss={close}
        options={MORE}
        translateOptions
        handleSelect={(action) => {
          // Choosing 'tare' swaps the menu for the dialog; 'zero' just closes the menu before the
          // command goes out.
          setOpen(action === 'tare' ? 'tare' : null);
          if (action === 'zero') run((scale) => scale.setZero());
        }}
        anchor={
          <RoundIconButton
            icon="more-vert"
            label="labels.hardware.scale"
            size="small"
            onPress={() => setOpen('menu')}
          />
        }
      />
      <ManualTareModal visible={open === 'tare'} onClose={close} onSetDigitalTare={setDigitalTare} />
    </>
  );
}

/** What the scale says that the till is built into, and what takes off the container. */
export function ScalePanel() {
  const styles = useStyles();
  const isThere = useSelector(hasBuiltInScale);
  const isUsable = useScaleState((scale) => scale.isBuiltInUsable);
  const state = useScaleState((scale) => scale.built);
  // Comes after all the hooks, so their order stays the same when the scale appears or drops out.
  if (!isThere || !isUsable) return null;
  // Before the first reading there is no state: both weights are then undefined and shown as
  // dashes, and the lamps get status 0.
  const { net, tare, status = 0 } = state ?? {};
  // True when net is exactly minus the tare, as after everything is lifted off: tare 200 and net
  // -200 add up to 0. With the container back on, 200 + 0 is 200 and the tare can't be removed. A
  // missing or zero tare gives false, and a missing net counts as 0.
  const isOnlyTareOnIt = !!tare && tare + (net ?? 0) === 0;
  return (
    <section className={styles.panel}>
      <Lamps status={status} />
      <ShownWeight label="labels.scale.net" grams={net} />
      <ShownWeight label="labels.scale.tare" grams={tare} />
      <Button
        label="labels.scale.tareFromScale"
        type="secondary"
        size="small"
        onPress={() => run((scale) => scale.setTare())}
      />
      <Button
        label="labels.scale.removeTare"
        type="errorSecondary"
        size="small"
        disabled={!isOnlyTareOnIt}
        onPress={() => run((scale) => scale.clearTare())}
      />
      <TarePicker onSetDigitalTare={setDigitalTare} />
      <MoreActions />
    </section>
  );
}

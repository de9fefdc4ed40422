/*
 * Gives the settings form for a scale that is built into the device. The shared `DeviceForm` draws
 * it, with the fields and the completeness check from here; both depend on whether
 * `builtInScale()` finds a scale.
 */
import { Button } from '@/components/buttons/Button';
import { TranslatedText } from '@/components/text/TranslatedText';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { addPosLog } from '@/core/log/appLogger';
import { builtInScale } from '@/core/platform/builtInScale';
import type { DeviceFieldsProps } from '../DeviceForm';
import { DeviceForm } from '../DeviceForm';
import type { DeviceFormProps } from '../types';

const useStyles = makeThemedStyles(({ sizing }) => ({ buttons: { display: 'flex', gap: sizing.spacing[40] } }));

/**
 * Nobody waits for the result: a failure goes to the log and the user isn't told. Without a scale
 * the optional chain ends early, so the `catch` isn't reached either.
 */
function showDisplay(isShown: boolean): void {
  builtInScale()
    ?.showDisplay(isShown)
    .catch((error) => addPosLog(`The scale's display: ${error}`));
}

function Fields({ isEditing }: DeviceFieldsProps) {
  const styles = useStyles();
  // The missing scale is checked first, so its message wins even while editing. The buttons act on
  // the scale at once and save nothing.
  if (!builtInScale()) return <TranslatedText value="labels.hardware.deviceCanNotBeUsed" fontWeight={600} />;
  if (isEditing) return <TranslatedText value="labels.hardware.sunMiScale" fontWeight={600} />;
  return (
    <>
      <TranslatedText value="labels.hardware.detailedSunMiScaleInfo" />
      <div className={styles.buttons}>
        <Button label="labels.button.show" type="secondary" onPress={() => showDisplay(true)} />
        <Button label="labels.button.hide" type="secondary" onPress={() => showDisplay(false)} />
      </div>
    </>
  );
}

/** The scale of a device that has one built in. Elsewhere it can't be added. */
export const SunMiScaleSettings = (form: DeviceFormProps) => (
  <DeviceForm {...form} Fields={Fields} isComplete={() => builtInScale() !== null} />
);

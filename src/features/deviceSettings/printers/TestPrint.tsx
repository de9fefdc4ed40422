/*
 * Prints a test receipt with the device it is given, which in the form is the unsaved draft, so
 * settings can be tried before they are kept.
 */
import { TranslatedText } from '@/components/text/TranslatedText';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { useDispatch } from '@/core/store/hooks';
import type { Device } from '@/features/devices/types';
import { printTestReceipt } from '@/features/printing/operations/testReceipt';
import { TestButton } from '../fields/ComPortRow';
import { isPrinterComplete } from './connection';

const useStyles = makeThemedStyles(({ colors, sizing }) => ({
  box: {
    display: 'flex',
    flexDirection: 'column',
    alignItems: 'flex-start',
    gap: sizing.spacing[25],
    border: `1px solid ${colors.border.light}`,
    borderRadius: sizing.borderRadius.sm,
    maxWidth: '100%',
    padding: sizing.spacing[40],
  },
}));

/** Tries the printer by the settings as they stand in the form. */
export function TestPrint({ device }: { device: Device }) {
  const styles = useStyles();
  const dispatch = useDispatch();
  // The button waits for isPrinterComplete: a network printer with an address but no port cannot
  // be tried, nor can one at another POS until both the POS and its printer are chosen. The device
  // goes along with the action, so the test does not depend on what is stored.
  return (
    <div className={styles.box}>
      <TranslatedText value="labels.hardware.printTestTitle" fontWeight={600} />
      <TranslatedText value="labels.hardware.printTestDescription" size="sm" accent="secondary" />
      <TestButton
        icon="printer"
        label="labels.hardware.printTestReceipt"
        disabled={!isPrinterComplete(device)}
        run={() => dispatch(printTestReceipt(device))}
      />
    </div>
  );
}

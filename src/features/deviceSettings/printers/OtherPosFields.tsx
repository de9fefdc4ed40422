/*
 * Offers two dependent lists: the other POS, then the printers of the one chosen. Both write to
 * the same draft, and choosing a POS clears the printer, as its number counts only at the POS it
 * was chosen for.
 */
import { DropdownSelect } from '@/components/inputs/DropdownSelect';
import { useSelector } from '@/core/store/hooks';
import { useTranslate } from '@/translations/useTranslate';
import type { DeviceFieldsProps } from '../DeviceForm';
import { printersThere, selectOtherPos } from './otherPosOptions';
import { useFieldStyles } from './usualFields';

/** Which other POS prints for this one, and on which of its printers. */
export function OtherPosFields({ device, isEditing, change }: DeviceFieldsProps) {
  const styles = useFieldStyles();
  const translate = useTranslate();
  const { port, destinationCashpoint, destinationPrinter } = device;
  // The port matters because driver printers are offered a shorter list of places than network
  // printers.
  const places = useSelector((state) => selectOtherPos(state, port));
  const printers = useSelector((state) => state.cashpoint.vx4000Printers);
  // Option values are strings, so the stored numbers are turned into strings to match. A
  // destination of 0 means that no POS is chosen yet, which keeps the second list disabled.
  return (
    <>
      <div className={styles.field}>
        <DropdownSelect
          options={places}
          value={String(destinationCashpoint)}
          disabled={!isEditing}
          handleSelect={(pos) =>
            change((draft) => ({ ...draft, destinationCashpoint: Number(pos), destinationPrinter: null }))
          }
          textInputProps={{ label: 'labels.hardware.posToPrintTo' }}
          testID="posToPrintTo"
        />
      </div>
      <div className={styles.field}>
        <DropdownSelect
          options={printersThere(printers, destinationCashpoint, translate)}
          value={String(destinationPrinter)}
          disabled={!isEditing || !destinationCashpoint}
          handleSelect={(printer) => change((draft) => ({ ...draft, destinationPrinter: printer }))}
          textInputProps={{ label: 'labels.hardware.printerTo' }}
          testID="printerTo"
        />
      </div>
    </>
  );
}

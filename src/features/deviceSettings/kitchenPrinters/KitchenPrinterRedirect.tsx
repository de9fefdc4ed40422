/*
 * Dialog for sending a kitchen's orders to another POS and printer. It starts from where the
 * kitchen prints now, keeps the two choices as local state and dispatches them together on saving.
 * The printers on offer depend on the chosen POS, so the POS has to be chosen first.
 */
import { useState } from 'react';
import { ConfirmModal } from '@/components/dialogs/ConfirmModal';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { useDispatch, useSelector } from '@/core/store/hooks';
import type { KitchenPrinterNet } from '@/features/config/types';
import { OptionField } from './OptionField';
import { redirectKitchenPrinter } from './redirectKitchenPrinter';
import { printersAt, selectPosOptions, selectPrinterOptions } from './selectors';

interface KitchenPrinterRedirectProps {
  kitchenPrinter: KitchenPrinterNet;
  onClose: () => void;
}

const useStyles = makeThemedStyles(({ sizing }) => ({
  fields: { display: 'flex', flexDirection: 'column', gap: sizing.spacing[40] },
}));

/** Asks on which POS and printer a kitchen's orders are to come out. */
export function KitchenPrinterRedirect({ kitchenPrinter, onClose }: KitchenPrinterRedirectProps) {
  const styles = useStyles();
  const dispatch = useDispatch();
  const posOptions = useSelector(selectPosOptions);
  const printerOptions = useSelector(selectPrinterOptions);
  const { toCashPointId, deviceId, kitchenPrinterName } = kitchenPrinter;
  const [pos, setPos] = useState(toCashPointId);
  // Here 0 means that no printer is chosen, and it keeps the save button disabled.
  const [printer, setPrinter] = useState(deviceId ?? 0);
  // For a kitchen without a printer this is true from the start, as 0 differs from a missing id,
  // but the check for a printer still blocks saving.
  const isChanged = pos !== toCashPointId || printer !== deviceId;
  const choosePos = (chosen: number): void => {
    setPos(chosen);
    // A printer picked for one POS needn't exist at another. Going from POS 1 to POS 2 and back
    // leaves the printer at 0, so it must be picked again.
    if (chosen !== toCashPointId) setPrinter(0);
  };
  const save = async (): Promise<void> => {
    // When this rejects, onClose isn't reached, and the dialog stays open with both choices kept.
    await dispatch(redirectKitchenPrinter(kitchenPrinter, pos, printer));
    onClose();
  };
  return (
    <ConfirmModal
      visible
      title={kitchenPrinterName ?? ''}
      translateTitle={false}
      primaryButtonLabel="labels.button.save"
      primaryDisabled={!pos || !printer || !isChanged}
      onPrimaryPress={save}
      onSecondaryPress={onClose}
      onClose={onClose}
    >
      <div className={styles.fields}>
        <OptionField label="labels.hardware.posToPrintTo" value={pos} options={posOptions} choose={choosePos} />
        <OptionField
          label="labels.hardware.printerTo"
          value={printer}
          options={printersAt(pos, kitchenPrinter, printerOptions)}
          choose={setPrinter}
        />
      </div>
    </ConfirmModal>
  );
}

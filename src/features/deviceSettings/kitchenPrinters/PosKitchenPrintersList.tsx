/*
 * Lists the kitchen printers of this POS that may be redirected, each in a section that folds out
 * to show its present POS and printer. The sections only display; the edit button hands its
 * kitchen up to the list. The list keeps that one kitchen in state and opens a single redirect
 * dialog for it.
 */
import { useState } from 'react';
import { EditDeleteButtons } from '@/components/buttons/EditDeleteButtons';
import { AccordionSection } from '@/components/rows/AccordionSection';
import { SectionSubHeader } from '@/components/rows/SectionSubHeader';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { useSelector } from '@/core/store/hooks';
import type { KitchenPrinterNet } from '@/features/config/types';
import { selectMayChangeDevices } from '../selectors';
import { KitchenPrinterRedirect } from './KitchenPrinterRedirect';
import { OptionField } from './OptionField';
import { printerNow, selectPosOptions, selectPrinterOptions, selectRedirectablePrinters } from './selectors';

/**
 * The list scrolls within its own height. Sections mustn't shrink, or the column would squeeze
 * them together instead of overflowing.
 */
const useStyles = makeThemedStyles(({ sizing }) => ({
  list: {
    display: 'flex',
    flexDirection: 'column',
    gap: sizing.spacing[30],
    height: '100%',
    padding: sizing.spacing[50],
    overflowY: 'auto',
    '& > section': { flexShrink: 0, marginTop: 0 },
  },
  fields: { display: 'flex', flexDirection: 'column', gap: sizing.spacing[40], width: 320, maxWidth: '100%' },
}));

interface KitchenPrinterItemProps {
  kitchenPrinter: KitchenPrinterNet;
  onEdit: (kitchenPrinter: KitchenPrinterNet) => void;
}

/** Where the orders of one kitchen come out. */
function KitchenPrinterItem({ kitchenPrinter, onEdit }: KitchenPrinterItemProps) {
  const styles = useStyles();
  // Each section folds by itself, so several can be open at once.
  const [isExpanded, setExpanded] = useState(false);
  const mayEdit = useSelector(selectMayChangeDevices);
  const posOptions = useSelector(selectPosOptions);
  // These options come from the same selectors as those of the redirect dialog, so both name a POS
  // or printer alike.
  const printerOptions = useSelector(selectPrinterOptions);
  const { toCashPointId, kitchenPrinterName } = kitchenPrinter;
  // Yields an option even if the printer has left that POS's list. Passing it as the only option
  // below makes sure that the field's value has a label.
  const printer = printerNow(kitchenPrinter, printerOptions);
  // Neither field gets a choose function, which makes both read-only. Changes go through the edit
  // button, which depends on the right to change devices.
  return (
    <AccordionSection
      isExpanded={isExpanded}
      setIsExpanded={setExpanded}
      iconName="printer"
      title={kitchenPrinterName ?? ''}
    >
      <div className={styles.fields}>
        <OptionField label="labels.hardware.posToPrintTo" value={toCashPointId} options={posOptions} />
        <OptionField label="labels.hardware.printerTo" value={printer.value} options={[printer]} />
      </div>
      <EditDeleteButtons editable={mayEdit} openEditModal={() => onEdit(kitchenPrinter)} />
    </AccordionSection>
  );
}

/** The kitchens of this POS whose orders may be sent to another printer. */
export function PosKitchenPrintersList() {
  const styles = useStyles();
  const kitchenPrinters = useSelector(selectRedirectablePrinters);
  // Null means that no dialog is open. The dialog copies its kitchen into state only when it
  // mounts, so it has to be unmounted on closing for the next kitchen to start with its own
  // values.
  const [redirected, setRedirected] = useState<KitchenPrinterNet | null>(null);
  return (
    <div className={styles.list}>
      <SectionSubHeader text="labels.hardware.kitchenPrintersRelatedToPos" isPaddingBottomNeeded />
      {kitchenPrinters.map((kitchenPrinter) => (
        <KitchenPrinterItem key={kitchenPrinter.rowId} kitchenPrinter={kitchenPrinter} onEdit={setRedirected} />
      ))}
      {redirected && <KitchenPrinterRedirect kitchenPrinter={redirected} onClose={() => setRedirected(null)} />}
    </div>
  );
}

import { Button } from '@/components/buttons/Button';
import { RoundIconButton } from '@/components/buttons/RoundIconButton';
import { FadeModal } from '@/components/dialogs/FadeModal';
import { KeyboardAvoidingWrapper } from '@/components/keyboard/KeyboardAvoidingWrapper';
import { TranslatedText } from '@/components/text/TranslatedText';
import { DeviceType, useDeviceType } from '@/components/theme/deviceType';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { useDispatch, useSelector } from '@/core/store/hooks';
import type { RootState } from '@/core/store/state';
import type { ThunkAction } from '@/core/store/thunk';
import { editInvoiceTable } from '@/features/billing/regrouping/operations/moveInvoice';
import { selectInvoice, selectOpenInvoices } from '@/features/invoice/selectors';
import { setNewInvoiceViaPlan } from './actions';
import { PlanSwitch } from './PlanSwitch';
import { FloorPlanTabs } from './plan/FloorPlanTabs';
import { DineModeTableChooser, withoutTable } from './screens/DineModeTableChooser';
import { selectAsksTable, selectHasFloorPlan } from './selectors';
import type { TableChoice } from './tablePlanContext';
import { TablePlanContext } from './tablePlanContext';

interface ChooseTableModalProps {
  open: boolean;
  onClose: () => void;
  /** The open bill `invoiceNo` moves; else the choice is for a new one. */
  isEditTable: boolean;
  invoiceNo?: number;
  /** Answers false when the page stays, as no bill could begin. */
  createNewInvoice?: (choice: TableChoice) => Promise<boolean | undefined>;
  /** The prices that the next rows of the bill get. */
  setForcedSalePriceGid?: (salePriceGid: number) => void;
}

const useStyles = makeThemedStyles(({ colors, sizing }, isMobile: boolean) => ({
  page: { flex: 1, minHeight: 0, background: colors.backgroundColors.body },
  header: {
    display: 'flex',
    flexShrink: 0,
    flexWrap: 'wrap',
    alignItems: 'center',
    gap: sizing.spacing[40],
    padding: `${sizing.spacing[40]}px ${sizing.spacing[50]}px ${isMobile ? sizing.spacing[20] : 0}px`,
  },
  title: { flex: 1 },
}));

type MoveProps = Pick<ChooseTableModalProps, 'invoiceNo' | 'setForcedSalePriceGid'>;

/** Guests who eat elsewhere from now on may have other prices. */
const moveInvoice =
  (choice: TableChoice, { invoiceNo, setForcedSalePriceGid }: MoveProps): ThunkAction =>
  (dispatch, getState) => {
    const invoice = selectInvoice(getState(), invoiceNo);
    if (!invoice) return;
    dispatch(editInvoiceTable(invoice, choice));
    if (choice.dineMode !== invoice.invoiceDineMode && choice.salePriceGid)
      setForcedSalePriceGid?.(choice.salePriceGid);
  };

/** The list has to be there, too: whoever finds their way better in it may go back to it. */
const hasPlanSwitch = (state: RootState): boolean => selectHasFloorPlan(state) && state.tables.list.length > 0;

function Header({ isTableAsked, onClose, onSkip }: { isTableAsked: boolean; onClose: () => void; onSkip: () => void }) {
  const isMobile = useDeviceType() === DeviceType.Mobile;
  const styles = useStyles(isMobile);
  const dispatch = useDispatch();
  const isViaPlan = useSelector((state) => state.tables.newInvoiceViaPlan);
  const hasSwitch = useSelector(hasPlanSwitch);
  const title = isTableAsked ? 'labels.chooseTable.chooseTable' : 'labels.chooseTable.chooseDineMode';
  return (
    <header className={styles.header}>
      <RoundIconButton type="flat" icon="arrow-back" label="labels.button.back" onPress={onClose} />
      <TranslatedText
        value={title}
        as="h1"
        type="title"
        size={isMobile ? 'xl' : '2xl'}
        fontWeight={600}
        style={styles.title}
      />
      {isTableAsked && hasSwitch && (
        <PlanSwitch isOnPlan={isViaPlan} onChange={(viaPlan) => dispatch(setNewInvoiceViaPlan(viaPlan))} />
      )}
      {isTableAsked && isMobile && (
        <Button type="text" size="small" label="labels.chooseTable.continueWithoutTable" onPress={onSkip} />
      )}
    </header>
  );
}

function Page({ onClose, isEditTable, createNewInvoice, ...move }: Omit<ChooseTableModalProps, 'open'>) {
  const styles = useStyles(useDeviceType() === DeviceType.Mobile);
  const dispatch = useDispatch();
  const isTableAsked = useSelector(selectAsksTable) || isEditTable;
  const isPlanShown = useSelector((state) => hasPlanSwitch(state) && state.tables.newInvoiceViaPlan) && isTableAsked;
  const invoices = useSelector(selectOpenInvoices);
  const onTablePress = async (choice: TableChoice): Promise<void> => {
    if (isEditTable) dispatch(moveInvoice(choice, move));
    // Else the choice goes with the page below it, which would show for a moment before the new bill comes.
    if (isEditTable || (await createNewInvoice?.(choice)) === false) onClose();
  };
  return (
    <TablePlanContext value={{ invoices, isInvoiceTable: () => false, onTablePress }}>
      <KeyboardAvoidingWrapper style={styles.page}>
        <Header isTableAsked={isTableAsked} onClose={onClose} onSkip={() => onTablePress(withoutTable)} />
        {isPlanShown ? <FloorPlanTabs /> : <DineModeTableChooser isEditTable={isEditTable} />}
      </KeyboardAvoidingWrapper>
    </TablePlanContext>
  );
}

/** Where the guests of a new bill sit, or those of an open one move to. */
export const ChooseTableModal = ({ open, ...page }: ChooseTableModalProps) => (
  <FadeModal visible={open} onDismiss={page.onClose}>
    <Page {...page} />
  </FadeModal>
);

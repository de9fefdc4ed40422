/*
 * Puts together the screen of open bills: header, list or floor plan, foot, and the dialogs over
 * them. The page object made by usePage holds the actions and the merge selection, and it is
 * shared with everything below through a context. The screen itself keeps only which dialog is
 * open. Header and foot get the same callbacks, so a new bill or a merge takes the same path from
 * either place. On arrival the screen may also lead straight on to a bill.
 */
import { useState } from 'react';
import { Spinner } from '@/components/small/Spinner';
import { DeviceType, useDeviceType } from '@/components/theme/deviceType';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { store } from '@/core/store/holder';
import { useSelector } from '@/core/store/hooks';
import { InvoiceStatisticsModal } from '@/features/billing/questions/InvoiceStatisticsModal';
import { FeedbackSurveyPopup } from '@/features/feedbackSurvey/FeedbackSurveyPopup';
import { ChooseTableModal } from '@/features/tables/ChooseTableModal';
import { mustAskPlace, selectHasFloorPlan } from '@/features/tables/selectors';
import { ClientCardActions } from '../clientCards/ClientCardActions';
import { OpenInvoicesPageContext, useSelection } from '../pageContext';
import { InvoicesOnPlan } from './InvoicesOnPlan';
import { MergeButton, NewInvoiceButton, OpenInvoicesHeader } from './OpenInvoicesHeader';
import { OpenInvoicesList } from './OpenInvoicesList';
import { OpenInvoicesSettingsDrawer } from './OpenInvoicesSettingsDrawer';
import { OpenInvoicesStatisticsModal } from './OpenInvoicesStatisticsModal';
import { useArrival } from './useArrival';
import { usePage } from './usePage';
import { useSelectionUpkeep } from './useSelectionUpkeep';

/**
 * The spinner and the floating column cover part of the list, so both let presses through to it.
 * The column turns presses on again for its direct children, which keeps its buttons usable while
 * the gaps between them don't block the list. The foot hides itself when empty, so its padding
 * takes no room if the survey draws nothing.
 */
const useStyles = makeThemedStyles(({ colors, sizing }, isMobile: boolean) => ({
  screen: {
    position: 'relative',
    display: 'flex',
    flexDirection: 'column',
    height: '100%',
    padding: isMobile ? 0 : `0 ${sizing.spacing[60]}px`,
  },
  body: {
    display: 'flex',
    flex: 1,
    flexDirection: 'column',
    minHeight: 0,
    padding: isMobile ? `${sizing.spacing[20]}px ${sizing.spacing[40]}px 0` : 0,
  },
  syncing: { position: 'absolute', inset: 0, margin: 'auto', pointerEvents: 'none' },
  floating: {
    position: 'absolute',
    right: sizing.spacing[50],
    bottom: sizing.spacing[50],
    left: sizing.spacing[50],
    display: 'flex',
    flexDirection: 'column',
    alignItems: 'end',
    gap: sizing.spacing[30],
    pointerEvents: 'none',
    '& > *': { pointerEvents: 'auto' },
  },
  bar: {
    display: 'flex',
    flexShrink: 0,
    borderTop: `1px solid ${colors.border.light}`,
    padding: sizing.spacing[50],
    background: colors.backgroundColors.lighter,
  },
  foot: { flexShrink: 0, paddingBlock: sizing.spacing[30], '&:empty': { display: 'none' } },
}));

interface FootProps {
  merge: () => void;
  openNewInvoice: () => void;
  isOnPlan: boolean;
}

/** Under the list, or on a phone over its end. */
function Foot({ merge, openNewInvoice, isOnPlan }: FootProps) {
  // Four cases, tested in this order: other devices get only the survey, a phone that is selecting
  // gets the merge bar, a phone on the plan gets nothing, and otherwise the buttons float.
  // Selecting comes before the plan, so the merge bar shows even there.
  const isMobile = useDeviceType() === DeviceType.Mobile;
  const styles = useStyles(isMobile);
  const isSelecting = useSelection((selection) => selection.isSelecting);
  if (!isMobile) {
    return (
      <div className={styles.foot}>
        <FeedbackSurveyPopup />
      </div>
    );
  }
  if (isSelecting) {
    return (
      <div className={styles.bar}>
        <MergeButton maxWidth merge={merge} />
      </div>
    );
  }
  // On the plan a bill is begun by pressing a table, so no floating button is needed.
  if (isOnPlan) return null;
  return (
    <div className={styles.floating}>
      <FeedbackSurveyPopup />
      <ClientCardActions isFloating />
      <NewInvoiceButton onPress={openNewInvoice} />
    </div>
  );
}

/**
 * One value for all three dialogs, so at most one of them can be open at a time.
 */
type Dialog = 'table' | 'settings' | 'statisticsInfo';

/** Which tables are taken, since when, by whom, and how much is on them. */
export function OpenInvoicesScreen() {
  const styles = useStyles(useDeviceType() === DeviceType.Mobile);
  const { page, statisticsInvoiceNo } = usePage();
  const { createNewInvoice, merge } = page;
  const [dialog, setDialog] = useState<Dialog | null>(null);
  // The stored choice counts only while there is a floor plan. Without one the list is shown, even
  // if the flag is still set.
  const isOnPlan = useSelector((state) => selectHasFloorPlan(state) && state.tables.openInvoicesOnPlan);
  const isSyncing = useSelector((state) => state.session.invoicesSyncing);
  const close = (): void => setDialog(null);
  // Whether a table must be asked for is read from the store when this is called, not at render.
  // If not, the bill begins at once with a null table id.
  const openNewInvoice = (): void => {
    if (mustAskPlace(store.getState())) setDialog('table');
    else createNewInvoice({ tableId: null });
  };
  // Arriving uses the same two ways on as a press does, so it also respects the guard in usePage
  // against leaving twice, and may end in the table dialog.
  useArrival(page.openInvoice, openNewInvoice);
  useSelectionUpkeep(page.selection);
  return (
    <OpenInvoicesPageContext value={page}>
      <div className={styles.screen} data-testid="openInvoicesScreen">
        <OpenInvoicesHeader
          merge={merge}
          openNewInvoice={openNewInvoice}
          openSettings={() => setDialog('settings')}
          openStatisticsInfo={() => setDialog('statisticsInfo')}
        />
        <div className={styles.body}>
          {isOnPlan ? <InvoicesOnPlan createNewInvoice={createNewInvoice} /> : <OpenInvoicesList />}
        </div>
        <Foot merge={merge} openNewInvoice={openNewInvoice} isOnPlan={isOnPlan} />
        {isSyncing && <Spinner size="large" style={styles.syncing} />}
      </div>
      <ChooseTableModal
        open={dialog === 'table'}
        onClose={close}
        isEditTable={false}
        createNewInvoice={createNewInvoice}
      />
      <OpenInvoicesSettingsDrawer open={dialog === 'settings'} onClose={close} />
      <OpenInvoicesStatisticsModal open={dialog === 'statisticsInfo'} onClose={close} />
      {statisticsInvoiceNo !== null && (
        <InvoiceStatisticsModal invoiceNo={statisticsInvoiceNo} onClose={page.closeStatistics} />
      )}
    </OpenInvoicesPageContext>
  );
}

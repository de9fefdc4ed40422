import { useContext, useMemo, useState } from 'react';
import { PageHeaderContext } from '@/components/navigation/pageHeader';
import { Spinner } from '@/components/small/Spinner';
import { TabViewContainer } from '@/components/tabs/TabViewContainer';
import { TranslatedText } from '@/components/text/TranslatedText';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { useDispatch, useSelector } from '@/core/store/hooks';
import type { ThunkAction } from '@/core/store/thunk';
import { showToaster } from '@/core/toaster/toaster';
import { latest } from '@/core/utils/latest';
import { printShiftPaymentReceipt, printShiftReportReceipt } from '@/features/printing/operations/shiftSlips';
import { getShiftByNo } from '@/features/shifts/operations/pastShifts';
import { expectedCash } from '@/features/shifts/rules/figures';
import type { ShiftRecord, ShiftSaleReport, ShiftSearchRow } from '@/features/shifts/types';
import { selectUser } from '@/features/users/selectors';
import { selectRights } from '@/features/waiter/selectors';
import type { PlainTranslationKey } from '@/translations/key';
import { useTranslate } from '@/translations/useTranslate';
import { printedFigures } from '../figures';
import { userName } from '../names';
import { isPosReport, isSalesReport } from '../rules/reportTabs';
import type { PastShift } from '../types';
import { useReportedShift } from '../useReportedShift';
import { useSaleReport } from '../useSaleReport';
import { ShiftHistoryModal } from './ShiftHistoryModal';
import { ShiftPaymentsReportView } from './ShiftPaymentsReportView';
import { ShiftReportActions } from './ShiftReportActions';
import { ShiftSalesReportView } from './ShiftSalesReportView';
import { ShiftSelectModal } from './ShiftSelectModal';

const useStyles = makeThemedStyles(({ colors, sizing }) => ({
  page: { display: 'flex', flexDirection: 'column', height: '100%', paddingBottom: sizing.spacing[60] },
  scene: {
    overflowY: 'auto',
    border: `1px solid ${colors.border.light}`,
    borderTop: 'none',
    borderRadius: `0 0 ${sizing.borderRadius.lg}px ${sizing.borderRadius.lg}px`,
    background: colors.backgroundColors.lighter,
  },
  middle: { display: 'flex', flex: 1, alignItems: 'center', justifyContent: 'center', padding: sizing.spacing[50] },
}));

/** A shift of the past in place of the open ones. Only the latest choice counts. */
function usePastShift() {
  const dispatch = useDispatch();
  const [past, setPast] = useState<PastShift | null>(null);
  const [isLoading, setLoading] = useState(false);
  const choices = useMemo(latest, []);
  const show = async ({ shiftNo, isPosShift, vxUserName }: ShiftSearchRow): Promise<void> => {
    const isLatest = choices();
    setLoading(true);
    const shift = await dispatch(getShiftByNo(shiftNo, isPosShift)).catch(() => undefined);
    if (!isLatest()) return;
    setLoading(false);
    if (shift) setPast({ shift, userName: vxUserName });
    else showToaster('labels.shifts.shiftHistory.loadFailed', { type: 'error' });
  };
  const leave = (): void => {
    choices();
    setLoading(false);
    setPast(null);
  };
  return { past, isLoading, show, leave };
}

const printPayments =
  (shift: ShiftRecord, past: PastShift | null): ThunkAction =>
  (dispatch, getState) => {
    const state = getState();
    const waiter = selectUser(state, shift.vxUserId) ?? { firstName: past?.userName ?? '', lastName: '' };
    dispatch(printShiftPaymentReceipt({ ...printedFigures(state, shift), waiter, moneyInDrawer: expectedCash(shift) }));
  };

function Missing({ text }: { text: PlainTranslationKey }) {
  const styles = useStyles();
  return (
    <div className={styles.middle}>
      <TranslatedText value={text} size="xl" accent="error" fontWeight={600} textAlign="center" />
    </div>
  );
}

interface ReportProps {
  shift: ShiftRecord | undefined;
  isSales: boolean;
  report: ShiftSaleReport | undefined;
  isLoading: boolean;
}

function Report({ shift, isSales, report, isLoading }: ReportProps) {
  const styles = useStyles();
  const isOnline = useSelector((state) => state.offline.online);
  if (isLoading) {
    return (
      <div className={styles.middle}>
        <Spinner size="large" />
      </div>
    );
  }
  if (shift && !isSales) return <ShiftPaymentsReportView shift={shift} />;
  if (shift && report) return <ShiftSalesReportView shift={shift} report={report} />;
  const isCutOff = shift && !isOnline;
  return (
    <Missing
      text={isCutOff ? 'labels.shifts.shiftReport.noNetwork' : 'labels.shifts.shiftReport.shiftReportNotFound'}
    />
  );
}

/** What a shift has sold and taken. */
export function PosShiftReportScreen() {
  const styles = useStyles();
  const dispatch = useDispatch();
  const translate = useTranslate();
  const { renderPageHeader } = useContext(PageHeaderContext);
  const { past, isLoading: isPastLoading, show, leave } = usePastShift();
  const { tabs, activeIndex, kind, showTab, shift, userShifts, choose } = useReportedShift(past);
  const isSales = isSalesReport(kind);
  const { report, isLoading: isReportLoading } = useSaleReport(isSales && shift ? shift.shiftNo : null);
  const [asked, setAsked] = useState<'user' | 'history' | null>(null);
  const hasHistory = useSelector((state) => !selectRights(state).OnlyOpenedShiftInfo);
  const name = useSelector((state) => userName(state, shift?.vxUserId)) || translate('labels.shifts.unknownUser');
  const isLoading = isPastLoading || isReportLoading;
  const content = <Report shift={shift} isSales={isSales} report={report} isLoading={isLoading} />;

  function print(): void {
    if (isSales && report) dispatch(printShiftReportReceipt(report));
    else if (!isSales && shift) dispatch(printPayments(shift, past));
  }

  return (
    <div className={styles.page}>
      {renderPageHeader({
        title: 'labels.shifts.reports',
        actions: (
          <ShiftReportActions
            userLabel={!past && userShifts.length > 0 && !isPosReport(kind) ? name : null}
            chooseUser={() => setAsked('user')}
            past={past}
            hasHistory={hasHistory}
            openHistory={() => setAsked('history')}
            leaveHistory={leave}
            print={isLoading || (isSales && !report) ? undefined : print}
            hasReport={tabs.length > 0}
          />
        ),
      })}
      {tabs.length > 0 ? (
        <TabViewContainer
          key={tabs.map(({ key }) => key).join(',')}
          routes={tabs.map(({ key, title }, index) => ({ key, title: translate(title), index }))}
          activeIndex={activeIndex}
          handleIndexChange={showTab}
          renderScene={({ route }) => (route.index === activeIndex ? content : null)}
          isBorderNeeded
          sceneContainerStyle={styles.scene}
        />
      ) : (
        content
      )}
      {asked === 'user' && (
        <ShiftSelectModal
          options={userShifts}
          selected={shift}
          onSelect={(chosen) => {
            choose(chosen);
            setAsked(null);
          }}
          onClose={() => setAsked(null)}
        />
      )}
      {hasHistory && (
        <ShiftHistoryModal
          open={asked === 'history'}
          selectedShiftNo={past?.shift.shiftNo}
          onSelect={(row) => {
            setAsked(null);
            void show(row);
          }}
          onClose={() => setAsked(null)}
        />
      )}
    </div>
  );
}

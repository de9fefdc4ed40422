import { useContext, useMemo, useState } from 'react';
import { useNavigate } from 'react-router';
import { Button } from '@/components/buttons/Button';
import { RoundIconButton } from '@/components/buttons/RoundIconButton';
import { useRunGuard } from '@/components/hooks/useRunGuard';
import { PageHeaderContext } from '@/components/navigation/pageHeader';
import { Spinner } from '@/components/small/Spinner';
import { ThemedText } from '@/components/text/ThemedText';
import { TranslatedText } from '@/components/text/TranslatedText';
import { cx } from '@/components/theme/cx';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { useNow } from '@/components/time/useNow';
import { store } from '@/core/store/holder';
import { useDispatch, useSelector } from '@/core/store/hooks';
import { loadKDSOrders } from '@/features/kds/operations/loads';
import { setOrderRowViewStatuses } from '@/features/kds/operations/rowStatuses';
import { getOrderStatusGroup } from '@/features/kds/rules/attention';
import type { ExtendedRow } from '@/features/kds/rules/extendedRows';
import { getExtendedOrderRows } from '@/features/kds/rules/extendedRows';
import { groupKDSOrderRows } from '@/features/kds/rules/mergedRows';
import type { KdsSection } from '@/features/kds/rules/sections';
import { getSections } from '@/features/kds/rules/sections';
import { GroupBy, ORDER_VIEW_STATUS } from '@/features/kds/rules/states';
import type { KdsOrderRow, KdsRowReference } from '@/features/kds/types';
import { selectActiveWaiter } from '@/features/waiter/selectors';
import { useTranslate } from '@/translations/useTranslate';
import { FINISHED, KdsOrderRowLine } from './KdsOrderRowLine';
import { KdsSettingsDrawer } from './KdsSettingsDrawer';
import { mayMark } from './rights';

const useStyles = makeThemedStyles(({ colors, sizing }) => ({
  page: {
    boxSizing: 'border-box',
    display: 'flex',
    flexDirection: 'column',
    height: '100%',
    minHeight: 0,
    padding: `0 ${sizing.spacing[40]}px`,
    background: colors.backgroundColors.body,
  },
  own: { paddingTop: sizing.spacing[40] },
  header: { display: 'flex', alignItems: 'center', gap: sizing.spacing[30], paddingBottom: sizing.spacing[30] },
  title: { flex: 1 },
  list: { flex: 1, minHeight: 0, overflowY: 'auto', paddingBottom: sizing.spacing[60] },
  section: { marginBottom: sizing.spacing[40] },
  head: {
    position: 'sticky',
    zIndex: 1,
    top: 0,
    display: 'flex',
    alignItems: 'center',
    gap: sizing.spacing[30],
    padding: `${sizing.spacing[20]}px 0`,
    background: colors.backgroundColors.body,
  },
  rows: { display: 'flex', flexDirection: 'column', gap: sizing.spacing[20], margin: 0, padding: 0, listStyle: 'none' },
  middle: { display: 'flex', flex: 1, alignItems: 'center', justifyContent: 'center' },
}));

type Row = KdsOrderRow | ExtendedRow;

/** A section as it is drawn; without a title where nothing is grouped. */
interface Group {
  key: string;
  title: string;
  facts: readonly string[];
  rows: readonly Row[];
  vxUserName?: string;
}

function useGroups(): Group[] {
  const translate = useTranslate();
  const { kdsOrders, kdsOrderRows, filters } = useSelector(({ kds }) => kds);
  const waiter = useSelector(selectActiveWaiter);
  return useMemo(() => {
    const { groupBy, ...view } = filters;
    const shown = { ...view, showAll: waiter ? view.showAll : true, currentUser: waiter as never };
    const merged = groupKDSOrderRows(kdsOrderRows);
    const titled = (section: KdsSection): Group => {
      const rows = section.data;
      if ('invoiceNo' in section) {
        const { invoiceNo, orderNumbers, vxUserName, clientName, feature, table } = section;
        const facts = [
          table && `${translate('labels.kds.tableNr')} ${table}`,
          vxUserName && translate('labels.kds.waiter', { waiter: vxUserName.replace('\t', ' ') }),
          clientName && translate('labels.kds.client', { client: clientName }),
          feature && `${translate('labels.invoiceFeature')}: ${feature}`,
        ].filter((fact): fact is string => !!fact);
        const title = `#${invoiceNo}${orderNumbers ? ` (${orderNumbers})` : ''}`;
        return { key: title, title, facts, rows, vxUserName };
      }
      if ('table' in section) {
        const isNone = section.table === 'withoutTable';
        const title = isNone ? translate('labels.withoutTable') : `${translate('labels.table')}: ${section.table}`;
        return { key: title, title, facts: [], rows };
      }
      const isNone = section.mealCourse === 'noCourse';
      const title = isNone ? translate('labels.noCourse') : `${translate('labels.mealCourse')}: ${section.mealCourse}`;
      return { key: title, title, facts: [], rows };
    };
    if (groupBy !== GroupBy.None) return getSections(kdsOrders, merged, shown, groupBy).map(titled);
    const rows = getExtendedOrderRows(kdsOrders, merged, shown);
    return rows.length > 0 ? [{ key: 'all', title: '', facts: [], rows }] : [];
  }, [kdsOrders, kdsOrderRows, filters, waiter, translate]);
}

const isMine = (row: Row, group: Group): boolean =>
  mayMark(store.getState(), ('vxUserName' in row && row.vxUserName) || group.vxUserName);

interface GroupSectionProps {
  group: Group;
  now: number;
  markSeen: (rows: readonly KdsRowReference[]) => void;
}

function GroupSection({ group, now, markSeen }: GroupSectionProps) {
  const styles = useStyles();
  const unseen = group.rows.filter((row) => row.viewStatus === ORDER_VIEW_STATUS.UNSEEN && isMine(row, group));
  return (
    <section className={styles.section}>
      {(group.title || unseen.length > 1) && (
        <div className={styles.head}>
          <div className={styles.title}>
            <ThemedText as="h2" size="lg" fontWeight={700}>
              {group.title}
            </ThemedText>
            <ThemedText size="sm" accent="secondary">
              {group.facts.join(' · ')}
            </ThemedText>
          </div>
          {unseen.length > 1 && (
            <Button
              type="text"
              size="small"
              leftIcon="check-all"
              label="labels.kds.makeAllSeen"
              onPress={() => markSeen(unseen.map(({ orderId, rowId }) => ({ orderId, rowId })))}
            />
          )}
        </div>
      )}
      <ul className={styles.rows}>
        {group.rows.map((row) => (
          <KdsOrderRowLine key={`${row.orderId}-${row.rowId}`} row={row} mayMark={isMine(row, group)} now={now} />
        ))}
      </ul>
    </section>
  );
}

/** All that was seen and is done with, whoever ordered it. */
function useFinished(): KdsRowReference[] {
  const { kdsOrderRows, statuses } = useSelector(({ kds }) => kds);
  return useMemo(
    () =>
      groupKDSOrderRows(kdsOrderRows)
        .filter((row) => row.viewStatus === ORDER_VIEW_STATUS.SEEN)
        .filter((row) => FINISHED.includes(getOrderStatusGroup(row, statuses)))
        .map(({ orderId, rowId }) => ({ orderId, rowId })),
    [kdsOrderRows, statuses],
  );
}

/** What the kitchen has to cook, and how far it is: for waiters, and for a screen that nobody logs in to. */
export function KdsPage() {
  const styles = useStyles();
  const dispatch = useDispatch();
  const navigate = useNavigate();
  const now = useNow();
  const { renderPageHeader } = useContext(PageHeaderContext);
  const hasWaiter = useSelector((state) => selectActiveWaiter(state) !== null);
  const isLoading = useSelector(({ kds }) => kds.loadingData);
  const groups = useGroups();
  const finished = useFinished();
  const { run, isRunning } = useRunGuard();
  const [isSettingUp, setSettingUp] = useState(false);
  const mark = (viewStatus: number) => (rows: readonly KdsRowReference[]) =>
    void run(() => dispatch(setOrderRowViewStatuses(rows, viewStatus)).catch(() => {}));
  const actions = (
    <>
      {hasWaiter && finished.length > 0 && (
        <Button
          type="secondary"
          size="small"
          leftIcon="delete-outline"
          label="labels.kds.deleteSeenRows"
          loading={isRunning}
          onPress={() => mark(ORDER_VIEW_STATUS.SEEN_AND_REMOVED)(finished)}
        />
      )}
      <RoundIconButton
        icon="refresh"
        label="labels.settings.reloadData"
        onPress={() => dispatch(loadKDSOrders()).catch(() => {})}
      />
      <RoundIconButton icon="filter-variant" label="labels.kds.kdsSettings" onPress={() => setSettingUp(true)} />
    </>
  );
  return (
    <div className={cx(styles.page, !hasWaiter && styles.own)}>
      {hasWaiter ? (
        renderPageHeader({ title: 'labels.kds.title', actions })
      ) : (
        <header className={styles.header}>
          <RoundIconButton icon="arrow-back" label="labels.button.back" onPress={() => navigate('/users')} />
          <TranslatedText as="h1" value="labels.kds.title" type="title" size="xl" style={styles.title} />
          {actions}
        </header>
      )}
      {groups.length > 0 ? (
        <div className={styles.list}>
          {groups.map((group) => (
            <GroupSection key={group.key} group={group} now={now} markSeen={mark(ORDER_VIEW_STATUS.SEEN)} />
          ))}
        </div>
      ) : (
        <div className={styles.middle}>
          {isLoading ? <Spinner size="large" /> : <TranslatedText value="labels.kds.noOrders" type="title" />}
        </div>
      )}
      <KdsSettingsDrawer open={isSettingUp} onClose={() => setSettingUp(false)} />
    </div>
  );
}

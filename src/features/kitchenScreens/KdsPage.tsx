/*
 * Shows the kitchen's order rows in sections, with actions to mark them as seen, remove the
 * finished ones, reload and change the settings. The orders, rows and filters in the store are
 * merged, filtered and grouped into one common shape, which the sections and their lines are drawn
 * from. Marking goes back through the store, and the changed rows then lead to new groups. The
 * page works with and without a logged-in waiter, who decides about the header, the removing and
 * whose orders are shown.
 */
import { useContext, useMemo, useState } from 'react';
import { useNavigate } from 'react-router';
import { NoKdsOrdersIllustration } from '@/components/art/pictures';
import { Button } from '@/components/buttons/Button';
import { RoundIconButton } from '@/components/buttons/RoundIconButton';
import { useRunGuard } from '@/components/hooks/useRunGuard';
import { Icon } from '@/components/icons/Icon';
import { PageHeaderContext } from '@/components/navigation/pageHeader';
import { useHeaderButtonType } from '@/components/navigation/useHeaderButtonType';
import { Spinner } from '@/components/small/Spinner';
import { ThemedText } from '@/components/text/ThemedText';
import { TranslatedText } from '@/components/text/TranslatedText';
import { DeviceType, useDeviceType } from '@/components/theme/deviceType';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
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
import { rowKeeper } from './keepRows';
import { mayMark } from './rights';
import { ShrinkingButton } from './ShrinkingButton';

/** On a phone the frame's header fills the width, and only what is below it keeps its distance. */
const usePageStyles = makeThemedStyles(({ colors, sizing }, isMobile: boolean) => ({
  page: {
    boxSizing: 'border-box',
    display: 'flex',
    flexDirection: 'column',
    height: '100%',
    minHeight: 0,
    padding: isMobile ? 0 : `0 ${sizing.spacing[60]}px`,
    background: colors.backgroundColors.body,
  },
  header: {
    display: 'flex',
    alignItems: 'center',
    gap: sizing.spacing[30],
    padding: isMobile ? sizing.spacing[30] : `${sizing.spacing[40]}px 0 ${sizing.spacing[30]}px`,
  },
  list: {
    flex: 1,
    minHeight: 0,
    padding: `0 ${isMobile ? sizing.spacing[30] : 0}px ${sizing.spacing[60]}px`,
    overflowY: 'auto',
  },
  actions: { display: 'flex', alignItems: 'center', gap: sizing.spacing[20] },
}));

const useStyles = makeThemedStyles(({ colors, sizing }) => ({
  title: { flex: 1, minWidth: 0 },
  sorting: { display: 'flex', alignItems: 'center', gap: 4 },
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
  table: {
    display: 'flex',
    flexDirection: 'column',
    alignItems: 'center',
    border: `1px solid ${colors.border.medium}`,
    borderRadius: sizing.borderRadius.sm,
    padding: `${sizing.spacing[10]}px ${sizing.spacing[25]}px`,
  },
  middle: {
    display: 'flex',
    flex: 1,
    flexDirection: 'column',
    alignItems: 'center',
    justifyContent: 'center',
    gap: sizing.spacing[40],
  },
}));

type Row = KdsOrderRow | ExtendedRow;

/** A section as it is drawn; without a title where nothing is grouped. */
interface Group {
  /**
   * Serves as the React key of the section, so it has to differ within one list.
   */
  key: string;
  title: string;
  /**
   * Finished, translated texts for the line under the title.
   */
  facts: readonly string[];
  rows: readonly Row[];
  /**
   * Set for invoice sections only; a section by table has the table in its title.
   */
  table?: string | number;
  /**
   * The waiter of the whole section, which ownerOf falls back on when a row names none.
   */
  vxUserName?: string;
}

/**
 * Works in two steps: the first memo builds the groups from the store, the second passes them
 * through the keeper. Both run again only when their input changes, so opening the settings, for
 * example, doesn't group everything anew.
 */
function useGroups(): Group[] {
  const translate = useTranslate();
  const { kdsOrders, kdsOrderRows, filters } = useSelector(({ kds }) => kds);
  const waiter = useSelector(selectActiveWaiter);
  const isMobile = useDeviceType() === DeviceType.Mobile;
  // React calls rowKeeper once, as the initial value, and holds on to the function it returns.
  // Calling it in each render instead would make a new keeper every time.
  const [keep] = useState(rowKeeper);
  const groups = useMemo(() => {
    // groupBy is taken out because it chooses between the two ways below; what remains of the
    // filters says which rows are in view.
    const { groupBy, ...view } = filters;
    // Without a waiter there are no own orders to narrow the view to, so showAll is forced on,
    // whatever the filter says.
    const shown = { ...view, showAll: waiter ? view.showAll : true, currentUser: waiter as never };
    // Rows are merged before they are grouped or listed, so both ways below start from the same
    // merged rows.
    const merged = groupKDSOrderRows(kdsOrderRows);
    const titled = (section: KdsSection): Group => {
      const rows = section.data;
      // This check has to come first: an invoice section has a table field too and would otherwise
      // be titled as a section by table.
      if ('invoiceNo' in section) {
        const { invoiceNo, orderNumbers, vxUserName, clientName, feature, table } = section;
        // A missing waiter, client or feature leaves an empty value here, which the filter at the
        // end drops, so no blank fact is joined into the line.
        const facts = [
          vxUserName && translate('labels.kds.waiter', { waiter: vxUserName.replace('\t', ' ') }),
          clientName && translate('labels.kds.client', { client: clientName }),
          feature && `${translate('labels.invoiceFeature')}: ${feature}`,
        ].filter((fact): fact is string => !!fact);
        // A phone gets the short form, so invoice 12 reads "#12" there and the translated wording
        // elsewhere; order numbers follow in brackets if there are any.
        const number = isMobile ? `#${invoiceNo}` : translate('labels.numbered.invoice', { number: invoiceNo });
        const title = orderNumbers ? `${number} (${orderNumbers})` : number;
        return { key: String(invoiceNo), title, facts, rows, table, vxUserName };
      }
      if ('table' in section) {
        // 'withoutTable' is a marker for rows that belong to no table and must not be shown as a
        // table name; 'noCourse' below does the same for meal courses.
        const isNone = section.table === 'withoutTable';
        const title = isNone ? translate('labels.withoutTable') : `${translate('labels.table')}: ${section.table}`;
        // The title can be the key because each table has one section, and its name is part of the
        // title.
        return { key: title, title, facts: [], rows };
      }
      const isNone = section.mealCourse === 'noCourse';
      const title = isNone ? translate('labels.noCourse') : `${translate('labels.mealCourse')}: ${section.mealCourse}`;
      return { key: title, title, facts: [], rows };
    };
    if (groupBy !== GroupBy.None) return getSections(kdsOrders, merged, shown, groupBy).map(titled);
    const rows = getExtendedOrderRows(kdsOrders, merged, shown);
    // No rows must give no group at all, since the page shows its spinner or the empty picture
    // only when the list of groups is empty. The empty title keeps the heading away.
    return rows.length > 0 ? [{ key: 'all', title: '', facts: [], rows }] : [];
  }, [kdsOrders, kdsOrderRows, filters, waiter, isMobile, translate]);
  return useMemo(() => keep(groups), [keep, groups]);
}

/** Who ordered it: only they may say that it was seen, unless the shop has it otherwise. */
const ownerOf = (row: Row, group: Group): string | undefined =>
  ('vxUserName' in row && row.vxUserName) || group.vxUserName;

interface GroupSectionProps {
  group: Group;
  /**
   * Takes references instead of whole rows, as the order and row ids are all that is needed for
   * marking.
   */
  markSeen: (rows: readonly KdsRowReference[]) => void;
}

function GroupSection({ group, markSeen }: GroupSectionProps) {
  const styles = useStyles();
  const state = store.getState();
  // Only rows that this user may mark are collected, judged by the same owner that the line below
  // gets, so the button for all reaches no row whose own check button is withheld for lack of
  // rights.
  const unseen = group.rows.filter(
    (row) => row.viewStatus === ORDER_VIEW_STATUS.UNSEEN && mayMark(state, ownerOf(row, group)),
  );
  // The heading is drawn for a title, or without one as soon as two rows can be marked together. A
  // single unseen row needs no button for all, because its line has one already.
  return (
    <section className={styles.section}>
      {(group.title || unseen.length > 1) && (
        <div className={styles.head}>
          <div className={styles.title}>
            <ThemedText as="h2" size="lg" fontWeight={700}>
              {group.title}
            </ThemedText>
            {group.facts.length > 0 && (
              <ThemedText size="sm" accent="secondary">
                {group.facts.join(' · ')}
              </ThemedText>
            )}
          </div>
          {!!group.table && (
            <span className={styles.table}>
              <ThemedText fontWeight={700}>{group.table}</ThemedText>
              <TranslatedText value="labels.kds.tableNr" size="xs" accent="secondary" />
            </span>
          )}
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
          <KdsOrderRowLine key={`${row.orderId}-${row.rowId}`} row={row} owner={ownerOf(row, group)} />
        ))}
      </ul>
    </section>
  );
}

/** All that was seen and is done with, whoever ordered it. */
function useFinished(): KdsRowReference[] {
  const { kdsOrderRows, statuses } = useSelector(({ kds }) => kds);
  // Starts from all rows in the store and not from the groups on the page, so rows hidden by a
  // filter are included. Only seen rows in a finished group count: a ready row that nobody has
  // marked as seen stays.
  return useMemo(
    () =>
      groupKDSOrderRows(kdsOrderRows)
        .filter((row) => row.viewStatus === ORDER_VIEW_STATUS.SEEN)
        .filter((row) => FINISHED.includes(getOrderStatusGroup(row, statuses)))
        .map(({ orderId, rowId }) => ({ orderId, rowId })),
    [kdsOrderRows, statuses],
  );
}

/** The newest stand first, by their coming or by the kitchen's last word on them. */
function Sorting() {
  const styles = useStyles();
  // The setting changes only the icon here; the text is the same for both orders.
  const isByUpdate = useSelector(({ kds }) => kds.filters.sortByUpdateTime);
  return (
    <span className={styles.sorting}>
      <Icon name={isByUpdate ? 'sort-variant' : 'sort-reverse-variant'} size={16} />
      <TranslatedText value="labels.openInvoices.settings.newToOld" size="sm" accent="inherit" />
    </span>
  );
}

/** What the kitchen has to cook, and how far it is: for waiters, and for a screen that nobody logs in to. */
export function KdsPage() {
  const styles = useStyles();
  const page = usePageStyles(useDeviceType() === DeviceType.Mobile);
  const headerButtonType = useHeaderButtonType();
  const dispatch = useDispatch();
  const navigate = useNavigate();
  const { renderPageHeader } = useContext(PageHeaderContext);
  // Selecting a boolean instead of the waiter redraws the page only when somebody logs in or out,
  // as far as this line goes.
  const hasWaiter = useSelector((state) => selectActiveWaiter(state) !== null);
  const isLoading = useSelector(({ kds }) => kds.loadingData);
  const groups = useGroups();
  const finished = useFinished();
  // One guard serves both marking as seen and removing, and while it runs the button for removing
  // is disabled.
  const { run, isRunning } = useRunGuard();
  const [isSettingUp, setSettingUp] = useState(false);
  // The first call fixes the status, the second takes the rows, so the same function serves the
  // sections with SEEN and the header with SEEN_AND_REMOVED. A failed dispatch is swallowed, and
  // void shows that nobody waits for the result.
  const mark = (viewStatus: number) => (rows: readonly KdsRowReference[]) =>
    void run(() => dispatch(setOrderRowViewStatuses(rows, viewStatus)).catch(() => {}));
  // Before anybody has logged in, the page's own header is light.
  const buttonType = hasWaiter ? headerButtonType : 'secondary';
  // Built once for both headers. Removing is offered only to a logged-in waiter and only when
  // something is finished, while reloading and the settings are there for everybody.
  const actions = (
    <div className={page.actions}>
      {hasWaiter && finished.length > 0 && (
        <ShrinkingButton
          icon="delete-outline"
          label="labels.kds.deleteSeenRows"
          look="away"
          isInHeader
          disabled={isRunning}
          onPress={() => mark(ORDER_VIEW_STATUS.SEEN_AND_REMOVED)(finished)}
        />
      )}
      <RoundIconButton
        type={buttonType}
        icon="refresh"
        label="labels.settings.reloadData"
        onPress={() => dispatch(loadKDSOrders()).catch(() => {})}
      />
      <RoundIconButton
        type={buttonType}
        icon="filter-variant"
        label="labels.kds.kdsSettings"
        onPress={() => setSettingUp(true)}
      />
    </div>
  );
  // With a waiter the frame draws the header through the context; without one the page draws its
  // own, with a way back to the users. The spinner appears only while there are no groups, so a
  // reload leaves the list in sight instead of replacing it.
  return (
    <div className={page.page}>
      {hasWaiter ? (
        renderPageHeader({ title: 'labels.kds.title', subtitle: <Sorting />, actions })
      ) : (
        <header className={page.header}>
          <RoundIconButton icon="arrow-back" label="labels.button.back" onPress={() => navigate('/users')} />
          <div className={styles.title}>
            <TranslatedText as="h1" value="labels.kds.title" type="title" size="xl" />
            {groups.length > 0 && <Sorting />}
          </div>
          {actions}
        </header>
      )}
      {groups.length > 0 ? (
        <div className={page.list}>
          {groups.map((group) => (
            <GroupSection key={group.key} group={group} markSeen={mark(ORDER_VIEW_STATUS.SEEN)} />
          ))}
        </div>
      ) : (
        <div className={styles.middle}>
          {isLoading ? (
            <Spinner size="large" />
          ) : (
            <>
              <NoKdsOrdersIllustration />
              <TranslatedText value="labels.kds.noOrders" type="title" />
            </>
          )}
        </div>
      )}
      <KdsSettingsDrawer open={isSettingUp} onClose={() => setSettingUp(false)} />
    </div>
  );
}

/*
 * Offers the places a bill can go to, and reports the pressed one as a `TableChoice` through
 * `onTablePress` of the `TablePlanContext`. The chooser first works out from the settings and
 * `isEditTable` which groups are on offer, then lays them out as one column on mobile or as panels
 * side by side elsewhere. Both layouts share the same grids, whose tiles take their names from the
 * store and their counts from the bills in the context. Nothing is kept here about what was
 * chosen, so a provider has to stand above it: the context's default ignores each press.
 */
import type { ReactNode } from 'react';
import { useContext } from 'react';
import { FadedScroll } from '@/components/lists/FadedScroll';
import { TranslatedText } from '@/components/text/TranslatedText';
import { DeviceType, useDeviceType } from '@/components/theme/deviceType';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { PredefinedDineModeId } from '@/core/constants/enums';
import { useSelector } from '@/core/store/hooks';
import type { DineMode } from '@/features/webOrders/types';
import type { PlainTranslationKey } from '@/translations/key';
import { useTranslate } from '@/translations/useTranslate';
import { dineModeName } from '../dineModeName';
import { selectAsksDineMode, selectAsksTable, selectOfferedDineModes, selectTablesInOrder } from '../selectors';
import type { TableChoice } from '../tablePlanContext';
import { TablePlanContext } from '../tablePlanContext';
import { CustomTableInput } from './CustomTableInput';
import { TableTile } from './TableTile';
import { useTableCounts } from './useTableCounts';

interface ChooserProps {
  /** An open bill moves, so both tables and ways to eat are on offer. */
  isEditTable: boolean;
}

/**
 * Eating in with no table has a null `tableId` and an empty name, while a typed table has -1 and
 * its name. Whoever receives the choice can tell the two apart by the id alone.
 */
export const withoutTable: TableChoice = { tableId: null, tableName: '', dineMode: PredefinedDineModeId.dineIn };

/** A typed table stands on no list. */
const typedTable = (tableName: string): TableChoice => ({
  tableId: -1,
  tableName,
  dineMode: PredefinedDineModeId.dineIn,
});

/**
 * The flag changes nothing but the gap. `Grid` asks the device for it, whereas the layouts pass a
 * fixed value, since each of them is drawn for one kind of device.
 */
const useStyles = makeThemedStyles(({ colors, sizing }, isMobile: boolean) => {
  const gap = sizing.spacing[isMobile ? 25 : 20];
  return {
    panels: { display: 'flex', flex: 1, gap: sizing.spacing[50], minHeight: 0, padding: sizing.spacing[50] },
    panel: {
      display: 'flex',
      flexDirection: 'column',
      gap: sizing.spacing[40],
      border: `1px solid ${colors.border.light}`,
      borderRadius: sizing.borderRadius.lg,
      overflow: 'hidden',
      minWidth: 0,
      padding: sizing.spacing[50],
      background: colors.backgroundColors.lighter,
    },
    /** As high as the field. */
    firstLine: { display: 'grid', gridTemplateColumns: '1fr 2fr', gap, '& > button': { minHeight: 62 } },
    scroll: { flex: 1 },
    grid: { display: 'grid', alignContent: 'start', gap },
    list: { padding: `0 ${sizing.spacing[50]}px` },
    section: {
      position: 'sticky',
      zIndex: 1,
      top: 0,
      paddingBlock: sizing.spacing[30],
      background: colors.backgroundColors.body,
    },
    foot: {
      flexShrink: 0,
      borderTop: `1px solid ${colors.border.light}`,
      padding: sizing.spacing[50],
      background: colors.backgroundColors.lighter,
    },
  };
});

/**
 * The lower bound of 0 in `minmax` lets a column become narrower than its content. With a plain
 * `1fr` a long table name would widen its own column and squeeze the others.
 */
function Grid({ columns, children }: { columns: number; children: ReactNode }) {
  const styles = useStyles(useDeviceType() === DeviceType.Mobile);
  return (
    <div className={styles.grid} style={{ gridTemplateColumns: `repeat(${columns}, minmax(0, 1fr))` }}>
      {children}
    </div>
  );
}

/**
 * The choice takes the mode's `salePriceGid` along, which the choices for eating in leave out. The
 * table is cleared at the same time, so a bill cannot be reported with both a table and a way to
 * eat elsewhere.
 */
function DineModeTile({ mode: { dineModeId, salePriceGid }, count }: { mode: DineMode; count?: number }) {
  const { onTablePress } = useContext(TablePlanContext);
  useTranslate();
  const label = useSelector((state) => dineModeName(state, dineModeId));
  const choose = () => onTablePress({ tableId: null, tableName: '', dineMode: dineModeId, salePriceGid });
  return <TableTile label={label} count={count} onPress={choose} />;
}

/**
 * A mode without bills has no entry in the map; the tile then falls back to a count of 0 and shows
 * no badge.
 */
function DineModes({ columns }: { columns: number }) {
  const { byDineMode } = useTableCounts();
  const dineModes = useSelector(selectOfferedDineModes);
  return (
    <Grid columns={columns}>
      {dineModes.map((mode) => (
        <DineModeTile key={mode.dineModeId} mode={mode} count={byDineMode.get(mode.dineModeId)} />
      ))}
    </Grid>
  );
}

/**
 * Bills are matched by the table's name, not its number: `useTableCounts` keys its map by the
 * bill's `tableId`, which is a string. The match is exact, so two bills on "T2" give that tile a
 * count of 2 and mark it occupied, and a bill on "t2" would not. The numeric `tableId` goes out
 * with the choice and serves as the React key.
 */
function Tables({ columns }: { columns: number }) {
  const { onTablePress } = useContext(TablePlanContext);
  const { byTable } = useTableCounts();
  const tables = useSelector(selectTablesInOrder);
  return (
    <Grid columns={columns}>
      {tables.map(({ tableId, tableName }) => (
        <TableTile
          key={tableId}
          label={tableName}
          count={byTable.get(tableName)}
          isOccupied={byTable.has(tableName)}
          onPress={() => onTablePress({ tableId, tableName, dineMode: PredefinedDineModeId.dineIn })}
        />
      ))}
    </Grid>
  );
}

function WithoutTableTile() {
  const { onTablePress } = useContext(TablePlanContext);
  const translate = useTranslate();
  return <TableTile label={translate('labels.withoutTable')} onPress={() => onTablePress(withoutTable)} />;
}

/**
 * The name arrives trimmed and not empty. It is not looked up in the list, so it goes out with the
 * id -1 even if a listed table bears the same name.
 */
function CustomTable() {
  const { onTablePress } = useContext(TablePlanContext);
  return <CustomTableInput onAdd={(tableName) => onTablePress(typedTable(tableName))} />;
}

interface Offered {
  hasTables: boolean;
  hasDineModes: boolean;
}

interface PanelProps {
  title: PlainTranslationKey;
  /** Of the room that the panels share. */
  share: number;
  children: ReactNode;
}

/**
 * The share becomes the flex factor. Side by side, 3 and 7 split the room at about 30 to 70
 * percent; a panel that stands alone fills the whole width whatever its share.
 */
function Panel({ title, share, children }: PanelProps) {
  const styles = useStyles(false);
  const translate = useTranslate();
  return (
    <section aria-label={translate(title)} className={styles.panel} style={{ flex: share }}>
      <TranslatedText value={title} as="h2" type="title" size="lg" fontWeight={600} />
      {children}
    </section>
  );
}

/** Ways to eat elsewhere on the left, the tables on the right. */
function Panels({ hasTables, hasDineModes }: Offered) {
  // Column counts follow the width that is left: 1 and 5 when both panels show, 7 for one that
  // stands alone. `minHeight: 0` on the row lets the lists scroll inside their panels instead of
  // stretching them.
  const styles = useStyles(false);
  return (
    <div className={styles.panels}>
      {hasDineModes && (
        <Panel title="labels.openInvoices.takeOut" share={3}>
          <FadedScroll containerStyle={styles.scroll}>
            <DineModes columns={hasTables ? 1 : 7} />
          </FadedScroll>
        </Panel>
      )}
      {hasTables && (
        <Panel title="labels.openInvoices.dineIn" share={7}>
          <div className={styles.firstLine}>
            <WithoutTableTile />
            <CustomTable />
          </div>
          <FadedScroll containerStyle={styles.scroll}>
            <Tables columns={hasDineModes ? 5 : 7} />
          </FadedScroll>
        </Panel>
      )}
    </div>
  );
}

/**
 * The heading sticks to the top while its tiles scroll beneath it, which is why its style needs a
 * background and a `zIndex`.
 */
function Section({ title, children }: Omit<PanelProps, 'share'>) {
  const styles = useStyles(true);
  const translate = useTranslate();
  return (
    <section aria-label={translate(title)}>
      <TranslatedText value={title} as="h2" fontWeight={600} style={styles.section} />
      {children}
    </section>
  );
}

/** All in one column, with the field for another table at hand. */
function Column({ hasTables, hasDineModes }: Offered) {
  const styles = useStyles(true);
  // Keeps the heading from standing above an empty grid. The ways to eat need no such check,
  // because `hasDineModes` already requires at least one.
  const isAnyTable = useSelector((state) => state.tables.list.length > 0);
  return (
    <>
      <FadedScroll containerStyle={styles.scroll} style={styles.list}>
        {hasDineModes && (
          <Section title="labels.dineModes">
            <DineModes columns={2} />
          </Section>
        )}
        {hasTables && isAnyTable && (
          <Section title="labels.tables">
            <Tables columns={2} />
          </Section>
        )}
      </FadedScroll>
      <div className={styles.foot}>
        <CustomTable />
      </div>
    </>
  );
}

/** The tables and the ways to eat elsewhere. It tells the `TablePlanContext` what was chosen. */
export function DineModeTableChooser({ isEditTable }: ChooserProps) {
  const isMobile = useDeviceType() === DeviceType.Mobile;
  const asksTable = useSelector(selectAsksTable);
  const asksDineMode = useSelector(selectAsksDineMode);
  const isAnyDineMode = useSelector((state) => selectOfferedDineModes(state).length > 0);
  // A bill that moves gets both groups even if both settings are off, but the ways to eat still
  // need at least one on offer. Without take-away that list is empty, so only the tables remain.
  const offered = { hasTables: isEditTable || asksTable, hasDineModes: isAnyDineMode && (isEditTable || asksDineMode) };
  return isMobile ? <Column {...offered} /> : <Panels {...offered} />;
}

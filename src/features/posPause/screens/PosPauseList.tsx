/*
 * Lists the cashpoints with a box to select each, one to select all, and a button to pause or
 * resume a single one. The selection belongs to the parent: the list works out the next array of
 * ids and hands it up. Loading replaces the list with a spinner while there is nothing to show; a
 * later refresh leaves the rows standing and merely marks the list as busy.
 */
import { Checkbox } from '@/components/controls/Checkbox';
import { Spinner } from '@/components/small/Spinner';
import type { TranslatedTextProps } from '@/components/text/TranslatedText';
import { TranslatedText } from '@/components/text/TranslatedText';
import { DeviceType, useDeviceType } from '@/components/theme/deviceType';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import type { PlainTranslationKey } from '@/translations/key';
import { useTranslate } from '@/translations/useTranslate';
import type { PauseStatus } from '../types';
import { POS_PAUSE_COLUMN_WIDTH, PosPauseRow } from './PosPauseRow';

interface PosPauseListProps {
  statuses: readonly PauseStatus[];
  /**
   * Null while it isn't known; the first row then counts as this till, by the same rule as
   * ownStatus.
   */
  ownCashpointId: number | null;
  selected: readonly number[];
  /**
   * Takes the whole new selection, not the difference.
   */
  select: (ids: readonly number[]) => void;
  pauseOne: (id: number) => void;
  resumeOne: (id: number) => void;
  loading: boolean;
  disabled: boolean;
}

/**
 * The header sticks to the top of the scrolling list and needs its own background, or the rows
 * would show through it. Its fixed widths are those of the row cells; the name takes what is left.
 */
const useStyles = makeThemedStyles(({ colors, sizing }) => ({
  /** On a low screen the page scrolls, rather than that nothing is left of the list. */
  list: { flex: 1, minHeight: 180, overflowY: 'auto' },
  waiting: { display: 'flex', flex: 1, alignItems: 'center', justifyContent: 'center' },
  header: {
    position: 'sticky',
    top: 0,
    zIndex: 1,
    display: 'flex',
    alignItems: 'center',
    borderBottom: `1px solid ${colors.border.light}`,
    minHeight: 48,
    background: colors.backgroundColors.body,
  },
  name: { flex: 1, marginInlineStart: sizing.spacing[30] },
  id: { width: POS_PAUSE_COLUMN_WIDTH.id },
  status: { width: POS_PAUSE_COLUMN_WIDTH.status },
  action: { width: POS_PAUSE_COLUMN_WIDTH.action },
}));

function ColumnTitle(text: Omit<TranslatedTextProps<PlainTranslationKey>, 'size' | 'accent'>) {
  return <TranslatedText {...text} size="sm" accent="primaryMuted" fontWeight={600} />;
}

export function PosPauseList(props: PosPauseListProps) {
  const { statuses, ownCashpointId, selected, select, pauseOne, resumeOne, loading, disabled } = props;
  const isMobile = useDeviceType() === DeviceType.Mobile;
  const styles = useStyles();
  const translate = useTranslate();
  const ids = statuses.map(({ cashpointId }) => cashpointId);
  // The length is checked because `every` holds for an empty list. With ids [1, 2, 3] and [1, 3]
  // selected this is false, so the box selects all three; pressed again, it empties the selection.
  const isAllSelected = ids.length > 0 && ids.every((id) => selected.includes(id));
  if (!ids.length) {
    return (
      <div className={styles.waiting} aria-busy={loading}>
        {loading ? (
          <Spinner size="large" />
        ) : (
          <TranslatedText
            value="labels.posPause.noPoses"
            size="lg"
            accent="secondary"
            fontWeight={600}
            fontStyle="italic"
          />
        )}
      </div>
    );
  }
  // Shared by both headers. The wide one has no room for a visible label, so it names the box
  // through aria-label.
  const allBox = { checked: isAllSelected, onChange: () => select(isAllSelected ? [] : ids), disabled };
  return (
    <div className={styles.list} aria-busy={loading}>
      <div className={styles.header}>
        {isMobile ? (
          <Checkbox {...allBox} label="labels.selectAll" />
        ) : (
          <>
            <Checkbox {...allBox} aria-label={translate('labels.selectAll')} />
            <ColumnTitle value="labels.posPause.column.posName" style={styles.name} />
            <ColumnTitle value="labels.posPause.column.posId" textAlign="center" style={styles.id} />
            <ColumnTitle value="labels.posPause.column.status" textAlign="center" style={styles.status} />
            <div className={styles.action} />
          </>
        )}
      </div>
      {statuses.map((status, index) => {
        const id = status.cashpointId;
        // Toggling builds a new array and leaves the parent's untouched: with [4, 9] selected,
        // toggling 9 gives [4], and toggling 5 gives [4, 9, 5].
        const isSelected = selected.includes(id);
        return (
          <PosPauseRow
            key={id}
            status={status}
            isCompact={isMobile}
            isThisPos={ownCashpointId === null ? index === 0 : id === ownCashpointId}
            isSelected={isSelected}
            toggle={() => select(isSelected ? selected.filter((other) => other !== id) : [...selected, id])}
            pause={() => pauseOne(id)}
            resume={() => resumeOne(id)}
            disabled={disabled}
          />
        );
      })}
    </div>
  );
}
